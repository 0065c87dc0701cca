/*
 * Checks the texts made from credit amounts and history entries, when a membership counts, and the
 * address of the trial mail. Amounts go in as microcredits, a million to the credit, and come out
 * as text for a given language. Languages and times are passed in as arguments, so the results
 * don't hang on the clock of the machine.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { localizeMobileCopy } from "@/i18n/localizer";
import { balanceText, creditsText, planName, signedText } from "./credit-amounts";
import { type CreditEntry, entryDescription, entryLabels } from "./credit-history";
import { isInForce } from "./membership";
import { trialRequest } from "./trial-request";

test("balances line up, charges are exact, and sentences use the learner's own numbers", () => {
  // A balance keeps three decimals even where they are zeros, so that a column lines up: 1,002.5
  // credits show as 1,002.500.
  const balances = ["en-US", "de-DE"].map((language) => balanceText(1_002_500_000, language));
  expect(balances).toEqual(["1,002.500", "1.002,500"]);
  // Six decimals show a single microcredit. Zero gets no sign.
  const changes = [-123_456, 50_000_000, 0].map((amount) => signedText(amount, "en-US"));
  expect(changes).toEqual(["-0.123456", "+50.000000", "0.000000"]);
  // 1,234.567891 rounds up to 1,234.568. The 3 is a maximum, as -1.5 below gets no zeros; without
  // it all six decimals stay. 49.9135 lies halfway between two results, so both functions must
  // round it the same way.
  expect(creditsText(1_234_567_891, "en-US", 3)).toBe("1,234.568");
  // Two screens show the same balance.
  expect(creditsText(49_913_500, "en-US", 3)).toBe(balanceText(49_913_500, "en-US"));
  expect(creditsText(1_234_567_891, "de-DE")).toBe("1.234,567891");
  expect(creditsText(-1_500_000, "en-US", 3)).toBe("-1.5");
});

test("each plan has its own name, and one that this version doesn't know is no reason to fail", () => {
  expect(["starter", "plus", "pro", "ultra"].map(planName)).toEqual(["Starter", "Plus", "Pro", "Starter"]);
});

test.each<[Pick<CreditEntry, "kind" | "source" | "grantType">, string[], string | undefined]>([
  [
    { kind: "issue", source: "gift", grantType: "daily_claim" },
    ["发放", "每日领取"],
    fillCopy("每日领取 {credits} 积分", { credits: "50" }),
  ],
  [
    { kind: "expire", source: "gift", grantType: "daily_claim" },
    ["到期失效", "每日领取"],
    "每日领取积分到期失效",
  ],
  [{ kind: "consume", source: "gift", grantType: "daily_claim" }, ["使用", "每日领取"], undefined],
  [{ kind: "issue", source: "membership", grantType: null }, ["发放", "会员积分"], "会员积分发放"],
  [{ kind: "expire", source: "membership", grantType: null }, ["到期失效", "会员积分"], "会员积分到期失效"],
  [{ kind: "issue", source: "purchase", grantType: null }, ["发放", "购买积分"], undefined],
  [{ kind: "consume", source: "debt", grantType: null }, ["使用", "超额扣费"], undefined],
  [{ kind: "newer than this app", source: "gift", grantType: null }, ["赠送积分"], undefined],
])("an entry says what happened to which credits: %j", (entry, labels, description) => {
  // The rows hold just the fields that decide the texts, hence the cast. An unknown kind leaves
  // the source as the single label.
  expect(entryLabels(entry as CreditEntry)).toEqual(labels);
  expect(entryDescription(entry as CreditEntry, "50")).toBe(description);
});

test("a membership counts from its start to its end, or without end", () => {
  // With its offset this is midnight UTC on 1 March, so it has to be compared as an instant, not
  // as text.
  const startsAt = "2026-03-01T08:00:00+08:00";
  const start = Date.parse(startsAt);
  const month = { plan: "pro", startsAt, endsAt: "2026-03-31T00:00:00Z" };
  // The start belongs to the membership, the end no longer does.
  expect([start - 1, start, Date.parse(month.endsAt)].map((now) => isInForce(month, now))).toEqual([
    false,
    true,
    false,
  ]);
  // Doubling the epoch milliseconds of 2026 lands in the 2080s, far beyond a forgotten default
  // end.
  expect(isInForce({ plan: "pro", startsAt, endsAt: null }, start * 2)).toBe(true);
  expect(isInForce(null, start)).toBe(false);
});

test("a mail draft survives whatever its texts hold", () => {
  // Each text gets " & more?" added. Unescaped, the `&` would begin another parameter and cut the
  // subject short.
  const address = new URL(
    trialRequest("help@example.com", "Pro", (copy) => `${localizeMobileCopy(copy, "zh-CN")} & more?`),
  );
  expect(address.pathname).toBe("help@example.com");
  expect(address.searchParams.get("subject")).toBe("Brimvex 试用申请 & more?");
  expect(address.searchParams.get("body")).toBe("我想申请 Pro 试用，请告知试用方式。 & more?");
});
