import { setStringAsync } from "expo-clipboard";

/** Rejects when the system refuses, as browsers do without a secure connection. */
export async function copyText(text: string) {
  if (!(await setStringAsync(text))) throw new Error("The clipboard took no text");
}
