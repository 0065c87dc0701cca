// Not run by the app: the server's words for videos that it cannot fetch.

const messages = {
  BILIBILI_RESTRICTED: "B 站限制了当前服务器访问（HTTP 412），请稍后重试",
  BILIBILI_FORBIDDEN: "B 站暂时拒绝访问 (HTTP Error 403: Forbidden)，请稍后重试",
  BILIBILI_AUTH_REQUIRED: "B 站视频需要登录或付费权限，暂不支持导入",
  BILIBILI_UNAVAILABLE: "B 站视频已删除或受地区限制",
  BILIBILI_INVALID_PART: "无法获取 B 站视频，请检查分 P 是否存在及视频是否可匿名播放",
  BILIBILI_PREVIEW: "B 站视频仅提供预览，无法导入完整视频",
  BILIBILI_PART_MISMATCH: "B 站返回的视频分 P 与链接不符",
  BILIBILI_UNSUPPORTED: "仅支持可匿名完整访问的普通 B 站单 P 视频",
  BILIBILI_FETCH_FAILED: "B 站视频获取失败，请稍后重试",
};
type BilibiliFailure = keyof typeof messages;

export const bilibiliImportErrorMessage = (code: string) =>
  Object.hasOwn(messages, code) ? messages[code as BilibiliFailure] : undefined;

/** Why the site gave no video. */
export class BilibiliImportError extends Error {
  override name = "BilibiliImportError";

  constructor(
    readonly code: BilibiliFailure,
    options?: ErrorOptions,
  ) {
    super(messages[code], options);
  }
}
