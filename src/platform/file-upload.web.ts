import type { UploadOptions } from "./file-upload";

export async function putFile(
  uri: string,
  address: string,
  headers: Record<string, string>,
  { onProgress, signal }: UploadOptions = {},
) {
  const file = await (await fetch(uri)).blob();
  // Only this older kind of request tells how much has been sent.
  const request = new XMLHttpRequest();
  const cancel = () => request.abort();
  try {
    return await new Promise<number>((resolve, reject) => {
      request.open("PUT", address);
      for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
      request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
        if (lengthComputable && total > 0) onProgress?.(loaded / total);
      };
      request.onload = () => resolve(request.status);
      request.onerror = () => reject(new TypeError("Network request failed"));
      request.onabort = () => reject(new Error("The upload was cancelled"));
      signal?.addEventListener("abort", cancel);
      // The browser would name the type of a typed piece in a header that the signature does not cover.
      if (!signal?.aborted) request.send(file.slice(0, file.size, ""));
      else reject(new Error("The upload was cancelled"));
    });
  } finally {
    signal?.removeEventListener("abort", cancel);
  }
}
