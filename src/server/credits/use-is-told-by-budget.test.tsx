/*
 * Moves a fake wallet from 10 to 60 to 110 credits and checks at which step a refusal for want of
 * credits needs no more words, beside a failure of another sort that must keep its own.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "../data/fake-server";
import { useMobileCreditWallet } from "./queries";
import { useIsToldByBalance } from "./use-is-told-by-balance";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

test("a refusal of what costs more than there is stands until credits have come after it", async () => {
  let available = 10;
  const rest = { membership: 0, permanent: 0, debt: 0, expiresAt: null };
  fakeServer({
    "billing.wallet": () => ({ ...rest, available, membershipPeriod: null, upcomingPeriods: [] }),
  });
  const failures: Error[] = [];
  const { result, rerender } = renderWithCache(() => ({
    wallet: useMobileCreditWallet(),
    told: [useIsToldByBalance(failures[0]), useIsToldByBalance(failures[1])],
  }));
  const showsBalance = () => waitFor(() => expect(result.current.wallet.data?.available).toBe(available));
  await showsBalance();

  // Another device had claimed some before.
  available = 60;
  const data = { appErrorCode: "INSUFFICIENT_CREDITS" };
  failures.push(Object.assign(new Error("No"), { data }), new Error("Overloaded"));
  rerender({});
  // The test asks for no refetch here, so 60 has to arrive through the hooks' own reading.
  await showsBalance();
  // The cached 10 is older than the refusal, so the step from 10 to 60 is no recovery.
  expect(result.current.told).toEqual([false, false]);

  available = 110;
  await result.current.wallet.refetch();
  await waitFor(() => expect(result.current.told).toEqual([true, false]));
});
