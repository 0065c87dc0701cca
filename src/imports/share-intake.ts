import { cacheFiles } from "@/platform/file-store";
import type { FileStore } from "@/platform/file-store-contract";
import { openLocalFile } from "@/platform/files";
import { type IncomingShares, incomingShares } from "@/platform/incoming-shares";
import { isForeignContent, isSharedCopy } from "./share-address";
import { canonicalizeBilibiliSource, isFromBilibili, isYoutubeImportUrl, linkIn } from "./source-rules";
import { stageFile } from "./staged-files";
import { type LocalImportAsset, validateLocalImportFile } from "./upload-rules";

export type SharedImport =
  | { kind: "youtube" | "bilibili"; url: string }
  /** The caller deletes the folder once it has no more use for the file. */
  | { kind: "local"; staging: string; file: LocalImportAsset };

type Services = {
  shares: IncomingShares;
  files: Pick<FileStore, "copyFrom" | "remove" | "address" | "size">;
  open: typeof openLocalFile;
};

function readLink(text: string): SharedImport {
  const url = linkIn(text);
  if (isYoutubeImportUrl(url)) return { kind: "youtube", url };
  if (isFromBilibili(url)) {
    // Throws what is wrong with the link.
    canonicalizeBilibiliSource(url);
    return { kind: "bilibili", url };
  }
  throw new Error("只支持导入 YouTube 或哔哩哔哩链接。");
}

type SharedItem = ReturnType<IncomingShares["pending"]>[number];

async function takeFile({ value, mimeType }: SharedItem, services: Services): Promise<SharedImport> {
  const { shares, files, open } = services;
  const resolved = isForeignContent(value, shares) ? (await shares.resolve())[0] : undefined;
  const uri = resolved?.contentUri ?? value;
  if (!isSharedCopy(uri, shares)) throw new Error("无法读取分享的文件。");

  const ownName = decodeURIComponent(uri.split("/").pop() ?? "");
  const opened = await open(uri);
  opened.close();
  const file = {
    name: resolved?.originalName ?? ownName,
    size: opened.size,
    mimeType: resolved?.contentMimeType ?? mimeType,
    lastModified: opened.lastModified || Date.now(),
  };
  validateLocalImportFile(file);

  const { staging, ...copy } = await stageFile(uri, file.name, files);
  return { kind: "local", staging, file: { ...file, ...copy } };
}

/** Android says "text" of a Markdown file as well, and then gives its address. */
const isText = ({ shareType, value }: SharedItem) =>
  (shareType === "text" || shareType === "url") && !/^(?:content|file):/i.test(value);

const isSame = (some: readonly SharedItem[], others: readonly SharedItem[]) =>
  some.length === others.length && some.every(({ value }, at) => value === others[at]?.value);

let running = 0;
let latest: readonly SharedItem[] = [];

/**
 * What another app has shared, as something that can be imported; nothing when nobody has. Throws the reason, as copy.
 * @param onFile Told before a file is copied, which takes a while for a film.
 */
export async function receiveSharedImport(
  onFile = () => {},
  services: Services = { shares: incomingShares, files: cacheFiles, open: openLocalFile },
): Promise<SharedImport | null> {
  const { shares } = services;
  const items = shares.pending();
  const [item] = items;
  if (!item) return null;
  running++;
  latest = items;
  try {
    if (items.length > 1) throw new Error("请一次分享一个链接或文件。");
    if (isText(item)) return readLink(item.value);
    onFile();
    return await takeFile(item, services);
  } finally {
    running--;
    // All shares are forgotten at once: not while one is being copied, nor what has come since, which is for the next call.
    if (running === 0 && isSame(shares.pending(), latest)) shares.clear();
  }
}
