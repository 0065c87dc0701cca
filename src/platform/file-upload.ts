import { File, UploadType } from "expo-file-system";

/** Sends a local file as the raw body of one PUT, with these headers only. Gives the status of the answer. */
export async function putFile(uri: string, address: string, headers: Record<string, string>) {
  const { status } = await new File(uri).upload(address, {
    httpMethod: "PUT",
    uploadType: UploadType.BINARY_CONTENT,
    headers,
  });
  return status;
}
