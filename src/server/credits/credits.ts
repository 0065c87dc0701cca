/** Credit amounts are whole microcredits; they are divided only to be shown. */
export const microcreditsPerCredit = 1_000_000;

const messages = {
  CREDIT_INVALID_AMOUNT: "Invalid credit amount.",
  INSUFFICIENT_CREDITS: "Not enough available credits.",
};

export class CreditError extends Error {
  override name = "CreditError";

  constructor(readonly code: keyof typeof messages) {
    super(messages[code]);
  }
}

export function assertMicrocredits(value: number, positive = false) {
  if (!Number.isSafeInteger(value) || value < (positive ? 1 : 0))
    throw new CreditError("CREDIT_INVALID_AMOUNT");
  return value;
}

export function toMicrocredits(credits: number) {
  if (credits < 0) throw new CreditError("CREDIT_INVALID_AMOUNT");
  return assertMicrocredits(Math.round(credits * microcreditsPerCredit));
}

const dayMs = 86_400_000;
/** How long a membership period and each daily claim last. */
export const creditPeriodMs = 30 * dayMs;
export const creditQuoteLifetimeMs = dayMs;
export const dailyClaimCredits = 50 * microcreditsPerCredit;

/** Whole credits, and prices in cents of `creditOfferCurrency`. */
export const creditOffers = {
  starter: { name: "Starter", credits: 1000, price: 580, periodMs: creditPeriodMs },
  plus: { name: "Plus", credits: 2000, price: 980, periodMs: creditPeriodMs },
  pro: { name: "Pro", credits: 6000, price: 2580, periodMs: creditPeriodMs },
  /** These credits never expire. */
  topup: { name: null, credits: 100, price: 100, periodMs: null },
} as const;
export const creditOfferCurrency = "USD";
export const creditMembershipOffers = ["starter", "plus", "pro"] as const;
export type CreditMembership = (typeof creditMembershipOffers)[number];

/** Microcredits for each unit of work. */
export const creditRates = {
  version: "v5",
  mediaMinute: 2_000_000,
  documentThousandWords: 2_000_000,
  aiThousandInputTokens: 100_000,
  aiThousandOutputTokens: 400_000,
};

/** Microcredits for speech that is understood and speech that is spoken. */
export const zavVoiceRates = {
  version: "zav-speech:v1",
  recognitionMinute: 5_000_000,
  synthesisThousandCharacters: 20_000_000,
};
