import { getDocumentAsync } from "expo-document-picker";

/** Lets the learner choose one file of any kind. Nothing when they change their mind. */
export async function pickFile() {
  const { assets } = await getDocumentAsync({ type: "*/*", copyToCacheDirectory: true, base64: false });
  return assets?.[0];
}
