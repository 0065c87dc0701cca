import { parseReferralCode } from "@/server/session/referral-code";

/** Where a sign-in code goes. */
export type LoginMethod = "email" | "phone";

const mainlandChinaMobile = /^\+861[3-9]\d{9}$/;
const emailAddress = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const looksLikePhone = /^\+?[\d\s()-]+$/;

/** The number with its country code, or something that no pattern of a mobile number accepts. */
export function normalizeMainlandChinaPhone(text: string) {
  const trimmed = text.trim();
  const digits = trimmed.replace(/\D/g, "");
  if (trimmed.startsWith("+") || /^86\d{11}$/.test(digits)) return `+${digits}`;
  return `+86${digits}`;
}

/** The address under which the sign-in service knows the learner; nothing while the input cannot be one. */
export function normalizeLoginIdentifier({ method, value }: { method: LoginMethod; value: string }) {
  if (method === "email") {
    const email = value.trim().toLowerCase();
    return emailAddress.test(email) ? email : undefined;
  }
  const phone = normalizeMainlandChinaPhone(value);
  return mainlandChinaMobile.test(phone) ? phone : undefined;
}

/** For the one field that takes a phone number or an e-mail address. Only a phone number begins with "+". */
export function normalizePasswordIdentifier(text: string) {
  const value = text.trim();
  return normalizeLoginIdentifier({ method: looksLikePhone.test(value) ? "phone" : "email", value });
}

export const loginIdentifierError = (method: LoginMethod) =>
  method === "email" ? "请输入有效邮箱" : "请输入有效手机号";

/** The inviter's code in a link of the app's own scheme. */
export function loginReferralFromUrl(url: string | null | undefined) {
  const query = url?.match(/^brimvex:\/\/\/?login\?([^#]*)/)?.[1];
  return query ? parseReferralCode(new URLSearchParams(query).get("ref")) : undefined;
}
