/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { act, render, renderHook, screen, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { AppState } from "react-native";
import { MobileAiCreditBudget, MobileAiCreditSpend } from "@/account/credits-notices";
import { queryClient } from "../cache/query-client";
import { clearSession } from "../session/session";
import { signInWithPassword } from "../session/sign-in";
import { readAiCreditBudget, useMobileAiCreditBudget } from "./credits-budget";
import {
  useMobileClaimDailyCredits,
  useMobileCreditHistory,
  useMobileCreditWallet,
  useMobileDailyCreditClaim,
  useMobileImportQuotes,
} from "./queries";

// No navigator surrounds these components, so focus is fixed at true; the rest of the module stays
// real for what they render.
jest.mock("expo-router", () => ({ ...jest.requireActual("expo-router"), useIsFocused: () => true }));

AppState.currentState = "active";
// The session outlives a test, so each one ends signed out.
afterEach(() => act(() => clearSession()));

const signIn = (email: string) => act(() => signInWithPassword(email, "brimvex-learner"));

/**
 * Every render here shares the app's one query client, so a change made through a hook also
 * reaches a component rendered beside it.
 */
const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

function Budget() {
  return <MobileAiCreditBudget value={useMobileAiCreditBudget()} />;
}

test("a learner in debt is told so until the daily credits have paid it", async () => {
  await signIn("debt@example.com");
  render(<Budget />, { wrapper });
  await screen.findByText("Not enough credits. You can still view existing content for free.");
  await screen.findByRole("link", { name: "Claim today's 50 free credits" });

  const { result } = renderHook(
    () => ({ state: useMobileDailyCreditClaim(), claim: useMobileClaimDailyCredits() }),
    { wrapper },
  );
  // The claim must be known to be open first, or the change to false below would prove nothing.
  await waitFor(() => expect(result.current.state.data?.canClaim).toBe(true));
  await act(() => result.current.claim.mutateAsync());
  // The schema for reading a claim has no created field, so its presence shows that the mutation's
  // own answer was put into the cache.
  expect(result.current.state.data).toMatchObject({ canClaim: false, created: true });
  // Nothing tells the budget directly: the claim invalidates the wallet, and the balance read anew
  // takes the message away.
  await waitFor(() => expect(screen.queryByText(/Not enough credits/)).toBeNull());
});

test("a member's balance is the sum of the history, and paid work shows its cost", async () => {
  await signIn("learner@example.com");
  // The page list has a fixed length, so the history hook runs equally often in each render, as
  // React requires.
  const { result } = renderHook(
    () => ({
      wallet: useMobileCreditWallet(),
      pages: [1, 2, 3].map(useMobileCreditHistory),
      quotes: useMobileImportQuotes(1),
    }),
    { wrapper },
  );
  await waitFor(() =>
    expect(result.current.quotes.data?.list.map(({ item }) => item.status)).toEqual([
      "measuring",
      "quoted",
      "completed",
    ]),
  );
  // The sum below needs every page, and they arrive independently.
  await waitFor(() => expect(result.current.pages.every(({ isSuccess }) => isSuccess)).toBe(true));
  const entries = result.current.pages.flatMap(({ data }) => data?.list ?? []);
  // Shows that three pages hold the whole history. Without data the fallback -1 can match no
  // length, so the test fails.
  expect(entries).toHaveLength(result.current.pages[0]?.data?.total ?? -1);
  const { available, membershipPeriod } = result.current.wallet.data ?? {};
  // Charges count as negative deltas, so a plain sum gives the balance.
  expect(available).toBe(entries.reduce((sum, { balanceDelta }) => sum + balanceDelta, 0));
  expect(membershipPeriod?.plan).toBe("plus");

  const unreported = entries.find(({ reason }) => reason === "Sentence analysis")?.operationId ?? "";
  render(<MobileAiCreditSpend operationId={unreported} />, { wrapper });
  // Amounts are held in microcredits: 523_000 of them make 0.523 credits.
  await screen.findByText("Actual use: 0.523000 credits");
  expect(screen.getByText("Some usage was not reported. Nothing was charged for that part.")).toBeTruthy();
});

test("AI work starts only in credits mode, with a balance that is known", () => {
  const failed = { data: undefined, status: "error" } as const;
  const pending = { data: undefined, status: "pending" } as const;
  const rates = (mode: "credits" | "paused" | "legacy") => ({ data: { mode }, status: "success" }) as const;
  // The budget reads nothing of the wallet but its available amount, so the other fields are left
  // out.
  const wallet = (available: number) => ({ data: { available } as never, status: "success" }) as const;
  const read = readAiCreditBudget;
  const ready = { mode: "credits", available: 1, loading: false, error: false, canGenerate: true };
  expect(read(rates("credits"), wallet(1))).toEqual(ready);
  // Zero is known but not enough: the balance must be above it.
  expect(read(rates("credits"), wallet(0)).canGenerate).toBe(false);
  // A mode this app does not know counts as paused, yet the balance stays visible.
  expect(read(rates("legacy"), wallet(9))).toMatchObject({
    mode: "paused",
    available: 9,
    canGenerate: false,
  });
  // The pending rates alone make this loading; a pending wallet counts only in credits mode.
  expect(read(pending, pending)).toMatchObject({ mode: undefined, loading: true, canGenerate: false });
  // A rate card from before the failure says nothing about now.
  expect(read({ ...rates("credits"), status: "error" }, wallet(9))).toMatchObject({
    error: true,
    canGenerate: false,
  });
  // While work is paused, a wallet that fails is no error, but its balance is not shown.
  expect(read(rates("paused"), failed)).toMatchObject({ error: false, available: undefined });
});
