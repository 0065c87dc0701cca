import { getDocumentAsync } from "expo-document-picker";

/**
 * Lets the learner choose one file of any kind. Nothing when they change their mind. The file is only lent: take a copy,
 * and forget what iPhones have copied themselves. The picker could make one, but Android would stand still meanwhile.
 */
export async function pickFile() {
  const { assets } = await getDocumentAsync({ type: "*/*", copyToCacheDirectory: false, base64: false });
  return assets?.[0];
}
