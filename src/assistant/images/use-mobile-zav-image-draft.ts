import { randomUUID } from "expo-crypto";
import { useEffect, useState } from "react";
import { cutText } from "@/model/cut-text";
import { addFile } from "@/platform/form-file";
import { deletePickedCopy } from "@/platform/picked-copies";
import { throwIfAborted } from "@/platform/signals";
import { useStore } from "@/platform/use-store";
import { apiBaseUrl, mobileFetchCredentials } from "@/server/transport/endpoints";
import { deletedOrGone } from "@/server/transport/outcomes";
import { createOwnerClient } from "@/server/transport/owner-connection";
import { mobileTrpcHeaders } from "@/server/transport/procedure-client";
import { pickMobilePhotos } from "@/ui/photo-picking";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { type ZavAttachment, zavMessageMaxImages } from "../records/attachments";
import { createMobileZavImageDraft, type ZavImageDraftItem } from "./image-draft";
import { uploadMobileZavImage } from "./upload-image";

const longestName = 255;

/** A draft of the account that is signed in now: its pictures must not reach the next one. */
function createDraft(reportError: (error: unknown) => void) {
  let known: Promise<Record<string, string>> | undefined;
  function readHeaders() {
    known ??= mobileTrpcHeaders().catch((error) => {
      known = undefined;
      throw error;
    });
    return known;
  }
  return createMobileZavImageDraft({
    reportError,
    createId: randomUUID,
    deleteLocalCopy: deletePickedCopy,
    remove: async (id) =>
      deletedOrGone(createOwnerClient(await readHeaders()).zav.deleteAttachment.mutate({ id })),
    async upload({ uri, name, mediaType }, clientUploadId, signal, onProgress) {
      const headers = await readHeaders();
      const body = new FormData();
      await addFile(body, "file", uri, name, mediaType);
      body.append("clientUploadId", clientUploadId);
      throwIfAborted(signal);
      const withCredentials = mobileFetchCredentials === "include";
      const url = `${apiBaseUrl}/api/zav/attachments`;
      return uploadMobileZavImage({ url, body, headers, signal, onProgress, withCredentials });
    },
  });
}

export type ZavImageDraft = {
  items: readonly ZavImageDraftItem[];
  /** All pictures have arrived, or there are none. */
  ready: boolean;
  picking: boolean;
  pick: () => void;
  retry: (id: string) => void;
  remove: (id: string) => void;
  /** Throws while a picture is still missing at the server. */
  attachments: () => ZavAttachment[];
  /** The pictures were sent. Those of a question that never got through come in their place. */
  release: (unsent?: readonly ZavAttachment[]) => void;
  /** Brings back those of a question that never got through, beside the ones that wait. */
  restoreUnsent: (unsent?: readonly ZavAttachment[]) => void;
  /** The last question has got through. */
  confirmSent: () => void;
  /** Throws the draft away, at the server as well. */
  clear: () => void;
};

/** The pictures of the next question. Another `scope` begins without any. */
export function useMobileZavImageDraft(scope: string, report: (error: unknown) => void): ZavImageDraft {
  const { reportError } = useStableFunctions({ reportError: report });
  const [current, setCurrent] = useState(() => ({ scope, draft: createDraft(reportError) }));
  if (current.scope !== scope) setCurrent({ scope, draft: createDraft(reportError) });
  const { draft } = current;
  const items = useStore({ getState: draft.getSnapshot, subscribe: draft.subscribe });
  const { running, run } = useOneAtATime<"photos">();

  useEffect(() => {
    draft.activate();
    return draft.dispose;
  }, [draft]);

  async function choosePhotos() {
    const room = zavMessageMaxImages - items.length;
    if (room <= 0) return;
    const photos = await pickMobilePhotos(room, draft.isInUse, reportError);
    draft.add(
      photos.map(({ uri, name, size = 0, mimeType = "" }) => ({
        uri,
        size,
        mediaType: mimeType,
        name: cutText(name, longestName),
      })),
    );
  }
  return {
    ...draft,
    items,
    picking: running !== undefined,
    pick: () => void run("photos", choosePhotos).catch(reportError),
    ready: items.every(({ attachment }) => attachment),
  };
}
