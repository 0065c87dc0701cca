/*
 * Checks how failures become texts and waiting times, by feeding the three functions of
 * login-errors with service refusals, thrown errors and values that are no errors at all. Several
 * rows fit more than one rule and so pin the order in which the rules are tried.
 */
import { tookTooLong } from "@/platform/signals";
import { AuthRequestError } from "@/server/session/auth-request-error";
import { getAuthDeliveryRetryAfter, loginErrorMessage, verificationErrorMessage } from "./login-errors";

const refusal = (status?: number, code?: string, message?: string) =>
  new AuthRequestError({ status, code, message });

/**
 * The expected texts are written out, so a change of wording in login-errors fails here.
 */
const storage = "无法读取或保存登录状态，请检查设备安全存储";
const connection = "无法连接登录服务，请检查网络、代理设置和系统时间";
const origin = "登录服务未接受此 App 的请求，请联系支持";

// Each row holds the failure, the text for a code and the text for a password. Wrong-password
// codes are looked up for a password alone, so with "otp" they end at the general text. The 503
// row also says "timed out", yet its status is asked before the connection pattern. A bare string
// is not an Error, so its words are not searched.
test.each([
  // A refusal for haste goes before the wrong password that came with it
  [
    refusal(429, "INVALID_EMAIL_OR_PASSWORD"),
    "验证码发送过于频繁，请稍后再试",
    "登录尝试过于频繁，请稍后再试",
  ],
  [
    refusal(undefined, "AUTH_DELIVERY_RATE_LIMITED"),
    "验证码发送过于频繁，请稍后再试",
    "登录尝试过于频繁，请稍后再试",
  ],
  [
    refusal(401, "INVALID_EMAIL_OR_PASSWORD"),
    "验证码发送失败，请联系支持协助排查",
    "邮箱或密码不正确，请重试。",
  ],
  [
    refusal(401, "INVALID_PHONE_NUMBER_OR_PASSWORD"),
    "验证码发送失败，请联系支持协助排查",
    "手机号或密码不正确，请重试。",
  ],
  [refusal(undefined, "AUTH_STORAGE_READ_FAILED"), storage, storage],
  [{ code: "AUTH_STORAGE_WRITE_FAILED" }, storage, storage],
  [refusal(400, "INVALID_EMAIL"), "请输入有效邮箱", "请输入有效邮箱"],
  [refusal(403, "MISSING_OR_NULL_ORIGIN"), origin, origin],
  [
    refusal(503, undefined, "Gateway timed out"),
    "验证码服务暂时不可用，请稍后再试",
    "登录服务暂时不可用，请稍后再试",
  ],
  [new TypeError("Failed to fetch"), connection, connection],
  [new Error("The request timed out."), connection, connection],
  [tookTooLong(), connection, connection],
  [new SyntaxError("Unexpected token '<'"), connection, connection],
  ["Failed to fetch", "验证码发送失败，请联系支持协助排查", "登录失败，请联系支持协助排查"],
  [undefined, "验证码发送失败，请联系支持协助排查", "登录失败，请联系支持协助排查"],
])("failure %# reads right for a code and for a password", (error, forCode, forPassword) => {
  expect([loginErrorMessage(error, "otp"), loginErrorMessage(error, "password")]).toEqual([
    forCode,
    forPassword,
  ]);
});

// The 429 and the failed fetch both get the general text, because verificationErrorMessage looks
// at the code alone, not at the status or the message.
test.each([
  [refusal(400, "OTP_EXPIRED"), "验证码已过期，请重新获取。"],
  [refusal(undefined, "AUTH_STORAGE_WRITE_FAILED"), storage],
  [refusal(429, "TOO_MANY_ATTEMPTS"), "验证失败，请重新输入验证码"],
  [new TypeError("Failed to fetch"), "验证失败，请重新输入验证码"],
])("a code that is not accepted, case %#, reads right", (error, message) => {
  expect(verificationErrorMessage(error)).toBe(message);
});

// " 12.2 " becomes 12.2 and is rounded up to 13, and 100,000 is cut to one day. An empty string
// converts to 0, which like -5 is not positive, so 60 applies. A status of 500 gives no wait even
// with a retryAfter.
test.each([
  [{ status: 429 }, 60],
  [{ status: 429, retryAfter: " 12.2 " }, 13],
  [{ code: "AUTH_DELIVERY_RATE_LIMITED", retryAfter: 100_000 }, 86_400],
  [{ status: 429, retryAfter: "" }, 60],
  [{ status: 429, retryAfter: -5 }, 60],
  [{ status: 429, retryAfter: "soon" }, 60],
  [{ status: 429, retryAfter: Number.POSITIVE_INFINITY }, 60],
  [{ status: 500, retryAfter: 30 }, undefined],
  [null, undefined],
])("the refusal %j makes the next code wait %j seconds", (error, seconds) => {
  expect(getAuthDeliveryRetryAfter(error)).toBe(seconds);
});
