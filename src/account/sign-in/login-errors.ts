import { isSilence, isStrangersAnswer } from "@/server/transport/network-failure";

export const AUTH_DELIVERY_RATE_LIMITED_CODE = "AUTH_DELIVERY_RATE_LIMITED";
/** From one code to the next, and after a refusal that names no time. */
export const AUTH_DELIVERY_COOLDOWN_SECONDS = 60;
export const AUTH_DELIVERY_MAX_RETRY_AFTER_SECONDS = 86_400;

const storageMessage = "无法读取或保存登录状态，请检查设备安全存储";

const messages = new Map([
  ["AUTH_STORAGE_READ_FAILED", storageMessage],
  ["AUTH_STORAGE_WRITE_FAILED", storageMessage],
  ["INVALID_EMAIL", "请输入有效邮箱"],
  ["INVALID_ORIGIN", "登录服务未接受此 App 的请求，请联系支持"],
  ["MISSING_ORIGIN", "登录服务未接受此 App 的请求，请联系支持"],
  ["MISSING_OR_NULL_ORIGIN", "登录服务未接受此 App 的请求，请联系支持"],
]);

const passwordMessages = new Map([
  ["INVALID_EMAIL_OR_PASSWORD", "邮箱或密码不正确，请重试。"],
  ["INVALID_PHONE_NUMBER_OR_PASSWORD", "手机号或密码不正确，请重试。"],
]);

const connectionTrouble =
  /network request failed|failed to fetch|fetch failed|networkerror|timed?\s*out|ssl|certificate/i;

type Details = { code?: unknown; status?: unknown; retryAfter?: unknown };

const detailsOf = (error: unknown): Details => (typeof error === "object" && error ? error : {});

const isRateLimited = ({ code, status }: Details) =>
  status === 429 || code === AUTH_DELIVERY_RATE_LIMITED_CODE;

/** What to tell a learner whose code was not sent ("otp") or whose password sign-in failed. */
export function loginErrorMessage(error: unknown, context: "otp" | "password") {
  const details = detailsOf(error);
  const { status } = details;
  const code = String(details.code);
  const forCode = context === "otp";
  if (isRateLimited(details))
    return forCode ? "验证码发送过于频繁，请稍后再试" : "登录尝试过于频繁，请稍后再试";
  const known = (forCode ? undefined : passwordMessages.get(code)) ?? messages.get(code);
  if (known) return known;
  if (typeof status === "number" && status >= 500)
    return forCode ? "验证码服务暂时不可用，请稍后再试" : "登录服务暂时不可用，请稍后再试";
  if (
    isSilence(error) ||
    isStrangersAnswer(error) ||
    (error instanceof Error && connectionTrouble.test(error.message))
  )
    return "无法连接登录服务，请检查网络、代理设置和系统时间";
  return forCode ? "验证码发送失败，请联系支持协助排查" : "登录失败，请联系支持协助排查";
}

export const isExpiredCode = (error: unknown) => detailsOf(error).code === "OTP_EXPIRED";

/** What to tell a learner whose code was not accepted. */
export function verificationErrorMessage(error: unknown) {
  if (isExpiredCode(error)) return "验证码已过期，请重新获取。";
  const { code } = detailsOf(error);
  // The code was right and is used up now: typing it again would not help.
  if (code === "AUTH_STORAGE_READ_FAILED" || code === "AUTH_STORAGE_WRITE_FAILED") return storageMessage;
  return "验证失败，请重新输入验证码";
}

/** The seconds that a refused request for a code has to wait; nothing when it failed for another reason. */
export function getAuthDeliveryRetryAfter(error: unknown) {
  const details = detailsOf(error);
  if (!isRateLimited(details)) return undefined;
  const { retryAfter } = details;
  const seconds =
    typeof retryAfter === "number" || typeof retryAfter === "string" ? Number(retryAfter) : Number.NaN;
  return Number.isFinite(seconds) && seconds > 0
    ? Math.min(Math.ceil(seconds), AUTH_DELIVERY_MAX_RETRY_AFTER_SECONDS)
    : AUTH_DELIVERY_COOLDOWN_SECONDS;
}
