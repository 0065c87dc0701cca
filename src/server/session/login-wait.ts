type Units = Record<"hour" | "minute" | "second", readonly [one: string, other: string]>;

// The unit formats of the phones' own engines differ, and some leave the unit out.
const units: Record<string, Units | undefined> = {
  en: { hour: [" hour", " hours"], minute: [" minute", " minutes"], second: [" second", " seconds"] },
  zh: { hour: ["小时", "小时"], minute: ["分钟", "分钟"], second: ["秒钟", "秒钟"] },
  ja: { hour: [" 時間", " 時間"], minute: [" 分", " 分"], second: [" 秒", " 秒"] },
  ko: { hour: ["시간", "시간"], minute: ["분", "분"], second: ["초", "초"] },
  de: { hour: [" Stunde", " Stunden"], minute: [" Minute", " Minuten"], second: [" Sekunde", " Sekunden"] },
  hi: { hour: [" घंटा", " घंटे"], minute: [" मिनट", " मिनट"], second: [" सेकंड", " सेकंड"] },
};

/** The wait for the next code in words, rounded up: "2 minutes". */
export function formatAuthDeliveryRetryAfter(seconds: number, locale = "en") {
  const whole = Math.max(1, Math.ceil(seconds));
  const [unit, length] =
    whole >= 3600
      ? (["hour", 3600] as const)
      : whole > 60
        ? (["minute", 60] as const)
        : (["second", 1] as const);
  const count = Math.ceil(whole / length);
  const words = (units[locale.split("-")[0] ?? ""] ?? units.en)?.[unit];
  return `${count}${words?.[count === 1 ? 0 : 1]}`;
}
