import { numberText } from "@/i18n/format";
import { creditMembershipOffers, creditOffers, microcreditsPerCredit } from "@/server/credits/credits";

/** In credits. Rounded here, because `toFixed` and the number formats disagree about halves. */
function rounded(amount: number, decimals: number) {
  const step = microcreditsPerCredit / 10 ** decimals;
  return (Math.round(amount / step) * step) / microcreditsPerCredit;
}

/** A balance, with as many decimals as its neighbours, so that the figures of a column stand below each other. */
export const balanceText = (amount: number, language: string) => numberText(rounded(amount, 3), language, 3);

/** To the last microcredit, for what was really charged. */
export const exactText = (amount: number, language: string) =>
  numberText(amount / microcreditsPerCredit, language, 6);

export const signedText = (amount: number, language: string) =>
  (amount > 0 ? "+" : "") + exactText(amount, language);

/** The way a number stands in a sentence: no decimals that say nothing. */
export const creditsText = (amount: number, language: string, mostDecimals = 6) =>
  numberText(rounded(amount, mostDecimals), language);

/** The plan's own name, the same in every language. Plans that came after this version count as the smallest. */
export const planName = (plan: string) =>
  creditOffers[creditMembershipOffers.find((offer) => offer === plan) ?? "starter"].name;
