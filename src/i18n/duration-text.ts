/*
 * Turns an amount and a unit into a phrase such as "10 minutes" in the interface language. The
 * number goes through the shared number format, while the unit's name comes from the table here,
 * and durationText joins the two.
 */
import { interfaceLanguageCode, type LanguageCode } from "@/model/app-language";
import { numberText } from "./format";

/**
 * The amount is counted in the given unit and is not converted: 90 minutes stay 90 minutes.
 */
export type Duration = { amount: number; unit: "second" | "minute" | "hour" | "day" };

/**
 * One string serves every amount; a pair holds the form for exactly 1 first, then the form for the
 * rest.
 */
type UnitNames = Record<Duration["unit"], string | readonly [one: string, other: string]>;

// Not by Intl.NumberFormat: the iPhone's runtime writes minutes and hours as seconds, others leave the unit out.
const unitNames: Record<LanguageCode, UnitNames> = {
  en: {
    second: ["second", "seconds"],
    minute: ["minute", "minutes"],
    hour: ["hour", "hours"],
    day: ["day", "days"],
  },
  zh: { second: "秒钟", minute: "分钟", hour: "小时", day: "天" },
  ja: { second: "秒", minute: "分", hour: "時間", day: "日" },
  ko: { second: "초", minute: "분", hour: "시간", day: "일" },
  de: {
    second: ["Sekunde", "Sekunden"],
    minute: ["Minute", "Minuten"],
    hour: ["Stunde", "Stunden"],
    day: ["Tag", "Tage"],
  },
  hi: { second: "सेकंड", minute: "मिनट", hour: ["घंटा", "घंटे"], day: "दिन" },
};

/** As in "10 minutes". */
export function durationText({ amount, unit }: Duration, language: string) {
  // A language without a code of its own reads the English names.
  const code = interfaceLanguageCode(language) ?? "en";
  const names = unitNames[code][unit];
  // Only 1 takes the first form, so 0 and 1.5 read "0 hours" and "1.5 hours".
  const name = typeof names === "string" ? names : names[amount === 1 ? 0 : 1];
  const space = code === "zh" || code === "ko" ? "" : " ";
  return `${numberText(amount, language)}${space}${name}`;
}
