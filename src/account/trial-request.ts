import { creditOfferCurrency } from "@/server/credits/credits";

type Copy = (copy: string) => string;

/** The address of a mail draft that asks for a trial, in the learner's language. */
export function trialRequest(mailbox: string, plan: string, copy: Copy) {
  const subject = encodeURIComponent(copy("Brimvex 试用申请"));
  const body = encodeURIComponent(copy(`我想申请 ${plan} 试用，请告知试用方式。`));
  return `mailto:${mailbox}?subject=${subject}&body=${body}`;
}

export const priceText = (cents: number, language: string) =>
  (cents / 100).toLocaleString(language, {
    style: "currency",
    currency: creditOfferCurrency,
    currencyDisplay: "narrowSymbol",
  });
