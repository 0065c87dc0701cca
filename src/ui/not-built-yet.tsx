import { useRouter } from "expo-router";
import { DataState } from "./data-state";
import { Header } from "./header";
import { Page } from "./page";

/** Stands in for every screen that has an address but is still to be built. */
export function NotBuiltYet() {
  const router = useRouter();
  const back = () => (router.canGoBack() ? router.back() : router.replace("/"));
  return (
    <Page>
      <Header title="" onBack={back} />
      <DataState title="此页面尚未开放" />
    </Page>
  );
}
