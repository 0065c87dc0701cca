import { isLocalImportSourceObjectKey, publicObjectUrl } from "@/server/storage/object-keys";

export type CanonicalImportSource = {
  sourceType: "bilibili" | "youtube" | "podcast" | "local" | "baidu_netdisk";
  /** The one form of the address, however the link was written. */
  sourceUrl: string;
  sourceExternalId: string | null;
  /** Of uploaded files only. */
  sourceObjectKey: string | null;
};

const fromLink = (
  sourceType: CanonicalImportSource["sourceType"],
  sourceUrl: string,
  sourceExternalId: string,
): CanonicalImportSource => ({ sourceType, sourceUrl, sourceExternalId, sourceObjectKey: null });

// A blank within a link means that it is followed by something else.
const isOneWord = (text: string) => !/\s/.test(text.trim());

const bilibiliHosts = ["bilibili.com", "www.bilibili.com", "m.bilibili.com"];
/** What the site's own app shares. Only the site could tell which video is meant. */
const bilibiliShortHost = "b23.tv";
const bilibiliVideo = /^\/video\/(BV[1-9A-HJ-NP-Za-km-z]{10})\/?$/;
const bilibiliLinkMessage =
  "请使用 B 站 BV 完整视频链接（https://www.bilibili.com/video/BV…），暂不支持短链接和 av 链接";

function isPlainWebUrl({ protocol, username, password, port }: URL) {
  return (protocol === "https:" || protocol === "http:") && !username && !password && !port;
}

export function canonicalizeBilibiliSource(link: string) {
  const url = isOneWord(link) && URL.canParse(link) ? new URL(link) : null;
  const [, id] = bilibiliVideo.exec(url?.pathname ?? "") ?? [];
  if (!url || !id || !bilibiliHosts.includes(url.hostname) || !isPlainWebUrl(url)) {
    throw new Error(bilibiliLinkMessage);
  }
  const [part = "1", ...more] = url.searchParams.getAll("p");
  if (more.length > 0 || !/^[1-9]\d*$/.test(part) || Number(part) > Number.MAX_SAFE_INTEGER) {
    throw new Error("B 站分 P 参数 p 必须是正整数");
  }
  return fromLink("bilibili", `https://www.bilibili.com/video/${id}?p=${part}`, `${id}:p${part}`);
}

const youtubeShortHost = "youtu.be";
const youtubeHosts = ["youtube.com", "www.youtube.com", "m.youtube.com", "music.youtube.com"];

function youtubeVideoId({ hostname, pathname, searchParams }: URL) {
  const [first, second] = pathname.split("/").filter(Boolean);
  if (hostname === youtubeShortHost) return first;
  return searchParams.get("v") || (first === "embed" || first === "shorts" ? second : undefined);
}

export function canonicalizeYouTubeSource(link: string) {
  const url = new URL(link);
  if (url.hostname !== youtubeShortHost && !youtubeHosts.includes(url.hostname)) {
    throw new Error("Source URL must be a YouTube URL");
  }
  const id = youtubeVideoId(url) ?? "";
  if (!/^[\w-]{11}$/.test(id)) throw new Error("Source URL must include a valid YouTube video id");
  return fromLink("youtube", `https://www.youtube.com/watch?v=${id}`, id);
}

/** A short id of a long text. */
export function stableHash(text: string) {
  let hash = 5381;
  for (let at = 0; at < text.length; at++) hash = Math.imul(hash, 33) ^ text.charCodeAt(at);
  return (hash >>> 0).toString(36);
}

function canonicalizePodcastSource(link: string) {
  const url = new URL(link);
  if (url.protocol !== "https:" && url.protocol !== "http:") {
    throw new Error("Podcast RSS feed URL must use HTTP or HTTPS");
  }
  url.hash = "";
  return fromLink("podcast", url.href, stableHash(url.href));
}

function canonicalizeBaiduNetdiskSource(link: string) {
  const url = new URL(link);
  if (url.protocol !== "baidunetdisk:") throw new Error("Baidu Netdisk source URL must use baidunetdisk://");
  const id = url.pathname.split("/").find(Boolean) ?? "";
  if (url.host !== "fsid" || !/^\d+$/.test(id)) {
    throw new Error("Baidu Netdisk source URL must include a numeric fs_id");
  }
  return fromLink("baidu_netdisk", `baidunetdisk://fsid/${id}`, id);
}

function canonicalizeLocalSource(baseUrl?: string | null, objectKey?: string | null): CanonicalImportSource {
  if (!baseUrl) throw new Error("Local media base URL is not configured");
  if (!objectKey || !isLocalImportSourceObjectKey(objectKey)) {
    throw new Error("Local media source object key is invalid");
  }
  return {
    sourceType: "local",
    sourceUrl: publicObjectUrl(baseUrl, objectKey),
    sourceExternalId: null,
    sourceObjectKey: objectKey,
  };
}

const linkRules: Record<string, (link: string) => CanonicalImportSource> = {
  bilibili: canonicalizeBilibiliSource,
  youtube: canonicalizeYouTubeSource,
  podcast: canonicalizePodcastSource,
  baidu_netdisk: canonicalizeBaiduNetdiskSource,
};

type ImportSource = {
  sourceType: string;
  sourceUrl?: string | null;
  sourceObjectKey?: string | null;
  localMediaBaseUrl?: string | null;
};

/** Recognises the same video, feed or file however its link was written; refuses what cannot be a source. */
export function canonicalizeSource(source: ImportSource) {
  const { sourceType, sourceUrl, sourceObjectKey, localMediaBaseUrl } = source;
  if (sourceType === "local") return canonicalizeLocalSource(localMediaBaseUrl, sourceObjectKey);
  const rule = Object.hasOwn(linkRules, sourceType) ? linkRules[sourceType] : undefined;
  if (!rule) throw new Error(`Unsupported source type: ${sourceType}`);
  if (!sourceUrl) throw new Error("Source URL is required");
  return rule(sourceUrl);
}

// Whatever else stands behind a link is the message's: other writing, punctuation, a bracket that was opened before it.
const ownLetter = String.raw`[\w.~:/?#@!$&'*+,;=%-]`;
const links = new RegExp(String.raw`https?://(?:${ownLetter}|\(${ownLetter}*\))+(?<![.,:;!?'*])`, "gi");

/** The link of a message, which other apps send and copy along with a title. Nothing when there are several. */
export function linkIn(text: string) {
  const [link = text.trim(), ...more] = text.match(links) ?? [];
  return more.length > 0 ? "" : link;
}

/** Any page of the site: which video it shows is for the server to find out. */
export function isYoutubeImportUrl(text: string) {
  if (!isOneWord(text) || !URL.canParse(text.trim())) return false;
  const { protocol, hostname } = new URL(text.trim());
  if (protocol !== "https:" && protocol !== "http:") return false;
  return hostname === youtubeShortHost || hostname === "youtube.com" || hostname.endsWith(".youtube.com");
}

/** Any link of the site, also one that cannot be imported. */
export const isFromBilibili = (text: string) =>
  URL.canParse(text) && [...bilibiliHosts, bilibiliShortHost].includes(new URL(text).hostname);

export function isBilibiliImportUrl(text: string) {
  try {
    canonicalizeBilibiliSource(text.trim());
    return true;
  } catch {
    return false;
  }
}
