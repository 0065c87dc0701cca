import { creditMembershipOffers, creditOffers, microcreditsPerCredit } from "@/server/credits/credits";

/** A balance. Written alike in every language, so that the figures of a column stand below each other. */
export const balanceText = (amount: number) => (amount / microcreditsPerCredit).toFixed(3);

/** To the last microcredit, for what was really charged. */
export const exactText = (amount: number) => (amount / microcreditsPerCredit).toFixed(6);

export const signedText = (amount: number) => (amount > 0 ? "+" : "") + exactText(amount);

/** The way a number stands in a sentence: no decimals that say nothing. */
export const creditsText = (amount: number, language: string, maximumFractionDigits = 6) =>
  (amount / microcreditsPerCredit).toLocaleString(language, { maximumFractionDigits });

/** The plan's own name, the same in every language. Plans that came after this version count as the smallest. */
export const planName = (plan: string) =>
  creditOffers[creditMembershipOffers.find((offer) => offer === plan) ?? "starter"].name;

export const momentText = (instant: string, language: string) => new Date(instant).toLocaleString(language);
