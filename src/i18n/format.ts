// Chinese is asked for by its bare name: with a region, Android writes in the phone's own language.
const tagOf = (language: string) => (language.startsWith("zh") ? "zh" : language);

/**
 * Formatters are kept, since a phone takes far longer to make one than to use it. Each holds on to the time zone in
 * which it was made, so a learner who travels gets new ones.
 */
function kept<Formatter>(make: (tag: string, options: object) => Formatter) {
  const formatters = new Map<string, Formatter>();
  return (language: string, options: object) => {
    const key = JSON.stringify([tagOf(language), options, new Date().getTimezoneOffset()]);
    const formatter = formatters.get(key) ?? make(tagOf(language), options);
    formatters.set(key, formatter);
    return formatter;
  };
}

const numberFormat = kept((tag, options) => new Intl.NumberFormat(tag, options));
const momentFormat = kept((tag, options) => new Intl.DateTimeFormat(tag, options));

/** Without `decimals`, as many as the number has, up to six. */
const digits = (decimals?: number) =>
  decimals === undefined
    ? { maximumFractionDigits: 6 }
    : { minimumFractionDigits: decimals, maximumFractionDigits: decimals };

export const numberText = (value: number, language: string, decimals?: number) =>
  numberFormat(language, digits(decimals)).format(value);

/** A share of one, as in "87.5%". */
export const percentText = (share: number, language: string, decimals?: number) =>
  numberFormat(language, { style: "percent", ...digits(decimals) }).format(share);

export const priceText = (amount: number, currency: string, language: string) =>
  numberFormat(language, { style: "currency", currency, currencyDisplay: "narrowSymbol" }).format(amount);

const time = { hour: "numeric", minute: "2-digit" } as const;
const date = { month: "short", day: "numeric" } as const;
const momentStyles = {
  day: { month: "numeric", day: "numeric" },
  month: { year: "numeric", month: "2-digit" },
  weekday: { weekday: "short" },
  date: { year: "numeric", ...date },
  moment: { year: "numeric", ...date, ...time },
  /** Of the last months, so that the year goes without saying. */
  recent: { ...date, ...time },
};

/** By itself "2026-04-12" or "2026-04" is midnight in London, which is the day before in America. */
function asLocalTime(value: string) {
  const [, month, day = "-01"] = /^(\d{4}-\d{2})(-\d{2})?$/.exec(value) ?? [];
  return month ? `${month}${day}T00:00` : value;
}

/** Nothing for a missing or unreadable date. */
export function momentText(
  value: Date | string | number | null | undefined,
  language: string,
  style: keyof typeof momentStyles = "moment",
) {
  if (!value) return undefined;
  const moment = new Date(typeof value === "string" ? asLocalTime(value) : value);
  if (Number.isNaN(moment.getTime())) return undefined;
  const format = momentFormat(language, momentStyles[style]);
  // Some devices carry no Chinese dates and would silently write English ones.
  const isForeign = language.startsWith("zh") && !format.resolvedOptions().locale.startsWith("zh");
  if (isForeign && style === "recent") return chineseMoment(moment);
  if (isForeign && style === "moment") return `${moment.getFullYear()}年${chineseMoment(moment)}`;
  return format.format(moment);
}

const chineseMoment = (moment: Date) =>
  `${moment.getMonth() + 1}月${moment.getDate()}日 ${moment.getHours()}:${String(moment.getMinutes()).padStart(2, "0")}`;
