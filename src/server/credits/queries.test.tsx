import { QueryClientProvider } from "@tanstack/react-query";
import { act, render, renderHook, screen, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { AppState } from "react-native";

jest.mock("expo-router", () => ({ ...jest.requireActual("expo-router"), useIsFocused: () => true }));

let server: Awaited<ReturnType<typeof startServer>>;

// The client reads its server's address when it is loaded, so it is loaded once the server stands.
const load = () => ({
  ...(require("../session/session") as typeof import("../session/session")),
  ...(require("../session/sign-in") as typeof import("../session/sign-in")),
  ...(require("../cache/query-client") as typeof import("../cache/query-client")),
  ...(require("./credits-budget") as typeof import("./credits-budget")),
  ...(require("@/account/credits-notices") as typeof import("@/account/credits-notices")),
  ...(require("./queries") as typeof import("./queries")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  process.env.EXPO_PUBLIC_API_URL = server.baseURL;
  app = load();
  AppState.currentState = "active";
});
afterEach(() => act(() => app.clearSession()));
afterAll(() => server.close());

async function signIn(email: string) {
  await act(async () => {
    await app.sendEmailOtp(email, "en-US");
    await app.verifyEmailOtp(email, server.codes.get(email) ?? "");
  });
}

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={app.queryClient}>{children}</QueryClientProvider>
);

function Budget() {
  return <app.MobileAiCreditBudget value={app.useMobileAiCreditBudget()} />;
}

test("a learner in debt is told so until the daily credits have paid it", async () => {
  await signIn("debt@example.com");
  render(<Budget />, { wrapper });
  await screen.findByText("Not enough credits. You can still view existing content for free.");
  await screen.findByRole("link", { name: "Claim today's 50 free credits" });

  const { result } = renderHook(
    () => ({ state: app.useMobileDailyCreditClaim(), claim: app.useMobileClaimDailyCredits() }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.state.data?.canClaim).toBe(true));
  await act(() => result.current.claim.mutateAsync());
  expect(result.current.state.data).toMatchObject({ canClaim: false, created: true });
  await waitFor(() => expect(screen.queryByText(/Not enough credits/)).toBeNull());
});

test("a member's balance is the sum of the history, and paid work shows its cost", async () => {
  await signIn("learner@example.com");
  const { result } = renderHook(
    () => ({
      wallet: app.useMobileCreditWallet(),
      pages: [1, 2, 3].map(app.useMobileCreditHistory),
      quotes: app.useMobileImportQuotes(1, true),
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
  await waitFor(() => expect(result.current.pages.every(({ isSuccess }) => isSuccess)).toBe(true));
  const entries = result.current.pages.flatMap(({ data }) => data?.list ?? []);
  expect(entries).toHaveLength(result.current.pages[0]?.data?.total ?? -1);
  const { available, membershipPeriod } = result.current.wallet.data ?? {};
  expect(available).toBe(entries.reduce((sum, { balanceDelta }) => sum + balanceDelta, 0));
  expect(membershipPeriod?.plan).toBe("plus");

  const unreported = entries.find(({ reason }) => reason === "Sentence analysis")?.operationId ?? "";
  render(<app.MobileAiCreditSpend operationId={unreported} />, { wrapper });
  await screen.findByText("Actual use: 0.523000 credits");
  expect(screen.getByText("Some usage was not reported. Nothing was charged for that part.")).toBeTruthy();
});

test("AI work starts only in credits mode, with a balance that is known", () => {
  const failed = { data: undefined, status: "error" } as const;
  const pending = { data: undefined, status: "pending" } as const;
  const rates = (mode: "credits" | "paused" | "legacy") => ({ data: { mode }, status: "success" }) as const;
  const wallet = (available: number) => ({ data: { available } as never, status: "success" }) as const;
  const read = app.readAiCreditBudget;
  const ready = { mode: "credits", available: 1, loading: false, error: false, canGenerate: true };
  expect(read(rates("credits"), wallet(1))).toEqual(ready);
  expect(read(rates("credits"), wallet(0)).canGenerate).toBe(false);
  expect(read(rates("legacy"), wallet(9))).toMatchObject({
    mode: "paused",
    available: 9,
    canGenerate: false,
  });
  expect(read(pending, pending)).toMatchObject({ mode: undefined, loading: true, canGenerate: false });
  // A rate card from before the failure says nothing about now.
  expect(read({ ...rates("credits"), status: "error" }, wallet(9))).toMatchObject({
    error: true,
    canGenerate: false,
  });
  expect(read(rates("paused"), failed)).toMatchObject({ error: false, available: undefined });
});
