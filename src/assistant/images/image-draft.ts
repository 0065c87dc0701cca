import { Store } from "@/platform/store";
import {
  type ZavAttachment,
  zavImageMaxBytes,
  zavImageTypes,
  zavMessageMaxImages,
} from "../records/attachments";
import { UnansweredUpload } from "./upload-image";

type ZavPickedImage = {
  uri: string;
  name: string;
  mediaType: string;
  size: number;
};

export type ZavImageDraftItem = {
  id: string;
  image: ZavPickedImage;
  /** From 0 to 1. */
  progress: number;
  /** Of the upload that runs; a retry has a new one. */
  controller: AbortController;
  attachment?: ZavAttachment;
  /** In the words of the failure. */
  error?: string;
};

export function validateMobileZavImage({ mediaType, size }: Pick<ZavPickedImage, "mediaType" | "size">) {
  if (!zavImageTypes.some((type) => type === mediaType))
    throw new Error("请选择 JPEG、PNG、WebP 或 GIF 图片。 / Choose JPEG, PNG, WebP or GIF.");
  if (!Number.isInteger(size) || size <= 0 || size > zavImageMaxBytes)
    throw new Error("每张图片须小于或等于 5 MiB。 / Each image must be at most 5 MiB.");
}

type ImageDraftServices = {
  /** Sent again under the same id, a picture is the same one at the server. */
  upload: (
    image: ZavPickedImage,
    clientUploadId: string,
    signal: AbortSignal,
    onProgress: (share: number) => void,
  ) => Promise<ZavAttachment>;
  /** Deletes a picture at the server. */
  remove: (attachmentId: string) => Promise<unknown>;
  /** Deletes the picker's copy, which no upload reads any more. */
  deleteLocalCopy?: (uri: string) => void;
  reportError: (error: unknown) => void;
  createId: () => string;
};

/** The pictures of one question until it is sent. One that is dropped before leaves nothing, here or at the server. */
export function createMobileZavImageDraft({
  upload,
  remove,
  deleteLocalCopy = () => {},
  reportError,
  createId,
}: ImageDraftServices) {
  const { getState: getSnapshot, subscribe, set: show } = new Store<readonly ZavImageDraftItem[]>([]);
  let isDisposed = false;
  /** Pictures that the server may have although the upload failed. */
  const unanswered = new Set<string>();
  /** The pictures of the last question, as long as it may not have got through. */
  let sent: readonly ZavImageDraftItem[] = [];

  const find = (id: string) => getSnapshot().find((item) => item.id === id);
  /** A controller stands for one try: what comes of an earlier one changes nothing. */
  function change(controller: AbortController, changes: Partial<ZavImageDraftItem>) {
    if (!getSnapshot().some((item) => item.controller === controller)) return;
    show(getSnapshot().map((item) => (item.controller === controller ? { ...item, ...changes } : item)));
  }

  const removeFromServer = (attachment: ZavAttachment) => void remove(attachment.id).catch(reportError);

  /** The server has told no id to remove the picture by. Asked again, it does. */
  function removeUnanswered({ id, image }: ZavImageDraftItem) {
    const { signal } = new AbortController();
    // Without a network now, the server's own tidying up will do it.
    void upload(image, id, signal, () => {})
      .then(removeFromServer, () => {})
      .finally(() => deleteLocalCopy(image.uri));
  }

  function abandon(item: ZavImageDraftItem) {
    item.controller.abort();
    // An upload that is only ending now does the rest.
    if (item.attachment || item.error) deleteEverywhere(item);
  }

  function deleteEverywhere(item: ZavImageDraftItem) {
    if (!item.attachment && unanswered.delete(item.id)) return removeUnanswered(item);
    if (item.attachment) removeFromServer(item.attachment);
    deleteLocalCopy(item.image.uri);
  }

  async function send(item: ZavImageDraftItem) {
    const { id, image, controller } = item;
    try {
      const onProgress = (progress: number) => change(controller, { progress });
      const attachment = await upload(image, id, controller.signal, onProgress);
      if (!find(id)) return deleteEverywhere({ ...item, attachment });
      change(controller, { attachment, progress: 1, error: undefined });
    } catch (error) {
      if (error instanceof UnansweredUpload) unanswered.add(id);
      if (!find(id)) return deleteEverywhere(item);
      const message = error instanceof Error ? error.message : "";
      change(controller, { error: message || "Image upload failed; retry." });
    }
  }

  function begin(item: ZavImageDraftItem) {
    const isThere = find(item.id) !== undefined;
    show(
      isThere
        ? getSnapshot().map((other) => (other.id === item.id ? item : other))
        : [...getSnapshot(), item],
    );
    void send(item);
  }

  function takeIn(images: readonly ZavPickedImage[]) {
    for (const image of images) {
      if (isDisposed) return;
      if (getSnapshot().length >= zavMessageMaxImages)
        return reportError(new Error("每次最多选择 4 张图片。 / At most four images per question."));
      try {
        validateMobileZavImage(image);
        begin({ id: createId(), image, progress: 0, controller: new AbortController() });
      } catch (error) {
        reportError(error);
      }
    }
  }

  /** Gives those of the last question that belong to one that never got through. */
  function takeUnsent(unsent: readonly ZavAttachment[]) {
    const isUnsent = ({ attachment }: ZavImageDraftItem) => unsent.some(({ id }) => id === attachment?.id);
    for (const item of sent) if (!isUnsent(item)) deleteLocalCopy(item.image.uri);
    const back = sent.filter(isUnsent);
    sent = [];
    return back;
  }

  function clear() {
    takeUnsent([]);
    const dropped = getSnapshot();
    show([]);
    for (const item of dropped) abandon(item);
  }

  return {
    getSnapshot,
    subscribe,

    add(images: readonly ZavPickedImage[]) {
      takeIn(images);
      for (const { uri } of images)
        if (!getSnapshot().some(({ image }) => image.uri === uri)) deleteLocalCopy(uri);
    },
    retry(id: string) {
      const item = find(id);
      if (item?.error) begin({ id, image: item.image, progress: 0, controller: new AbortController() });
    },
    remove(id: string) {
      const item = find(id);
      show(getSnapshot().filter((other) => other !== item));
      if (item) abandon(item);
    },
    attachments: () =>
      getSnapshot().map(({ attachment }) => {
        if (attachment) return attachment;
        throw new Error("图片仍在上传或上传失败，请重试。 / Wait for uploads or retry failed images.");
      }),
    /** After sending: empties the draft, except for pictures of an earlier question that never got through. */
    release(unsent: readonly ZavAttachment[] = []) {
      const back = takeUnsent(unsent);
      sent = getSnapshot();
      show(back);
    },
    /** Puts the pictures of an unsent question beside those in the draft. For questions that a card asks, not the composer. */
    restoreUnsent(unsent: readonly ZavAttachment[] = []) {
      const items = [...getSnapshot(), ...takeUnsent(unsent)];
      show(items.slice(0, zavMessageMaxImages));
      for (const item of items.slice(zavMessageMaxImages)) deleteEverywhere(item);
    },
    /** The last question has got through: nobody needs its pictures on this device any more. */
    confirmSent: () => void takeUnsent([]),
    clear,
    /** For a composer that goes away, perhaps to come back. */
    dispose() {
      isDisposed = true;
      clear();
    },
    activate() {
      isDisposed = false;
    },
    isInUse: () => !isDisposed,
  };
}
