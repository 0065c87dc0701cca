/*
 * Puts the hook through a refusal and two later balances, on a fake server that answers from one
 * mutable object. Each row gives the refusal, the server's state at that time, the state after it
 * and what the hook must say at both points. The budget is rendered beside the hook, so each step
 * can wait until the new state has arrived before it looks at the answer.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "../data/fake-server";
import { useMobileAiCreditBudget } from "./credits-budget";
import { useIsExplainedByCredits } from "./use-is-explained-by-credits";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

const refusal = (data: { code?: string; appErrorCode?: string }) => Object.assign(new Error("No"), { data });

test.each([
  [
    "of what costs more than there is",
    { appErrorCode: "INSUFFICIENT_CREDITS" },
    { available: 60 },
    { available: 110 },
    false,
    true,
  ],
  [
    "although more have come, but too few",
    { appErrorCode: "INSUFFICIENT_CREDITS" },
    { available: 160 },
    { available: 210 },
    false,
    true,
  ],
  [
    "while the balance cannot be read",
    { appErrorCode: "INSUFFICIENT_CREDITS" },
    { available: undefined },
    { available: 110 },
    false,
    false,
  ],
  [
    "that asks for payment alone",
    { code: "PAYMENT_REQUIRED" },
    { available: 0 },
    { available: 110 },
    true,
    true,
  ],
  ["in a pause", { appErrorCode: "CREDITS_PAUSED" }, { mode: "paused" }, { mode: "credits" }, true, true],
])("a refusal %s needs words until the budget has them or has recovered", async (...row) => {
  const [, reason, refused, recovered, isToldAtOnce, isToldLater] = row;
  const server = { mode: "credits", available: 110 };
  const rest = { membership: 0, permanent: 0, debt: 0, expiresAt: null };
  fakeServer({
    "billing.rates": () => ({ mode: server.mode }),
    "billing.wallet": () => ({
      ...rest,
      available: server.available,
      membershipPeriod: null,
      upcomingPeriods: [],
    }),
  });
  // Both hooks run from the first render, with undefined at first, so the number of hook calls
  // stays the same once failures are pushed.
  const failures: Error[] = [];
  const { result, rerender } = renderWithCache(() => ({
    budget: useMobileAiCreditBudget(),
    told: [useIsExplainedByCredits(failures[0]), useIsExplainedByCredits(failures[1])],
  }));
  const showsBudget = () => waitFor(() => expect(result.current.budget).toMatchObject(server));
  await showsBudget();

  Object.assign(server, refused);
  failures.push(refusal(reason), refusal({ code: "FORBIDDEN" }));
  rerender({});
  await showsBudget();
  expect(result.current.told).toEqual([isToldAtOnce, false]);

  Object.assign(server, recovered);
  await result.current.budget.retry();
  await showsBudget();
  expect(result.current.told).toEqual([isToldLater, false]);

  // 260 is above the baseline of each row. Where the first reading failed, the later 110 became
  // the baseline, so this is the first rise that counts there.
  Object.assign(server, { available: 260 });
  await result.current.budget.retry();
  await showsBudget();
  expect(result.current.told).toEqual([true, false]);
});
