import { fillCopy } from "@/i18n/fill-copy";
import { priceText } from "@/i18n/format";
import { creditOfferCurrency } from "@/server/credits/credits";

type Copy = (copy: string) => string;

/** The address of a mail draft that asks for a trial, in the learner's language. */
export function trialRequest(mailbox: string, plan: string, copy: Copy) {
  const subject = encodeURIComponent(copy("Brimvex 试用申请"));
  const body = encodeURIComponent(copy(fillCopy("我想申请 {plan} 试用，请告知试用方式。", { plan })));
  return `mailto:${mailbox}?subject=${subject}&body=${body}`;
}

export const offerPrice = (cents: number, language: string) =>
  priceText(cents / 100, creditOfferCurrency, language);
