import { Redirect } from "expo-router";

/** A link to a screen that does not exist leads home instead of into the router's own page. */
export default function UnknownAddress() {
  return <Redirect href="/" />;
}
