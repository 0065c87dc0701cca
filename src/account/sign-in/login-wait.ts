import { durationText } from "@/i18n/duration-text";

/** The wait for the next code in words, rounded up: "2 minutes". */
export function formatAuthDeliveryRetryAfter(seconds: number, locale = "en") {
  const whole = Math.max(1, Math.ceil(seconds));
  if (whole >= 3600) return durationText({ amount: Math.ceil(whole / 3600), unit: "hour" }, locale);
  if (whole > 60) return durationText({ amount: Math.ceil(whole / 60), unit: "minute" }, locale);
  return durationText({ amount: whole, unit: "second" }, locale);
}
