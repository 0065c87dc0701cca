import { z } from "zod";
import { cancelled } from "@/platform/signals";
import { requestSessionRevalidation, sessionGeneration } from "@/server/session/auth-status";
import { type ZavAttachment, zavAttachmentSchema } from "../records/attachments";

type ImageUpload = {
  url: string;
  body: FormData;
  headers: Record<string, string>;
  signal: AbortSignal;
  /** From 0 to 1. */
  onProgress: (share: number) => void;
  withCredentials: boolean;
};

const limitMs = 120_000;

const noAnswer = "图片上传失败，请检查网络后重试。 / Image upload failed; check your connection and retry.";

const refusalSchema = z.object({ error: z.string() });

function refusalOf(status: number, text: string) {
  const otherwise = `Image upload failed (${status}).`;
  try {
    return refusalSchema.safeParse(JSON.parse(text)).data?.error ?? otherwise;
  } catch {
    // A network's sign-in page or a proxy has answered in the server's place.
    return otherwise;
  }
}

/** The whole picture was sent, but no word came of what has become of it. */
export class UnansweredUpload extends Error {}

/**
 * Sends a picture and gives what the server keeps. An upload that is cancelled after all of it has been sent still ends
 * with the answer: without it nobody could have the picture removed again.
 */
export function uploadMobileZavImage({
  url,
  body,
  headers,
  signal,
  onProgress,
  withCredentials,
}: ImageUpload) {
  const request = new XMLHttpRequest();
  const generation = sessionGeneration();
  let isSent = false;
  const cancel = () => {
    if (!isSent) request.abort();
  };
  const answer = new Promise<ZavAttachment>((resolve, reject) => {
    if (signal.aborted) throw cancelled();
    const fail = (message: string) => reject(isSent ? new UnansweredUpload(message) : new Error(message));
    request.open("POST", url);
    request.timeout = limitMs;
    request.withCredentials = withCredentials;
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.upload.onprogress = ({ lengthComputable, loaded, total }) => {
      const isKnown = lengthComputable && total > 0;
      isSent = !isKnown || loaded >= total;
      if (isKnown && !signal.aborted) onProgress(Math.min(1, loaded / total));
    };
    request.onload = () => {
      const { status, responseText } = request;
      if (status === 401) requestSessionRevalidation(generation);
      // Only a refusal is certain: a gateway may have lost the answer of the server behind it.
      if (status >= 400 && status < 500) isSent = false;
      if (status < 200 || status > 299) return fail(refusalOf(status, responseText));
      try {
        resolve(zavAttachmentSchema.parse(JSON.parse(responseText)));
      } catch {
        fail(noAnswer);
      }
    };
    request.onabort = () => reject(cancelled());
    request.onerror = () => fail(noAnswer);
    request.ontimeout = () => fail("图片上传超时，请重试。 / Image upload timed out; retry.");
    signal.addEventListener("abort", cancel);
    request.send(body);
  });
  return answer.finally(() => signal.removeEventListener("abort", cancel));
}
