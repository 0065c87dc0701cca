/** @jest-environment-options { "localServer": true } */
import { QueryClientProvider } from "@tanstack/react-query";
import { renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { useMobileMineQuery } from "@/account/profile/queries";
import { queryClient } from "@/server/cache/query-client";
import { useMobileHomeQuery } from "@/server/data/home";
import {
  useDeferOnboardingMutation,
  useMobileLearningPreferencesQuery,
} from "@/server/data/learning-preferences";
import { useMobileCalendarQuery, useMobileStatisticsQuery } from "@/server/data/study-figures";
import { clearSession } from "@/server/session/session";
import { signInWithPassword } from "@/server/session/sign-in";
import { useMobileCollectionsQuery } from "./collections/all-collections";
import { useToggleFavoriteMutation } from "./favorite-toggle";
import { useMobileManagedContentQuery } from "./own/queries";
import { useMobileLibraryQuery } from "./queries";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

beforeAll(() => {
  // The cache reports changes by itself, outside of anything that a test could wrap.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});
afterEach(async () => {
  jest.restoreAllMocks();
  await clearSession();
});

const signIn = (email: string) => signInWithPassword(email, "brimvex-learner");

function renderData<Result>(hook: () => Result) {
  const wrapper = ({ children }: PropsWithChildren) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  );
  return renderHook(hook, { wrapper });
}

const everything = { filter: "all", level: "all", language: "all" };

test("a learner's home, lists, uploads, profile and figures come from the server", async () => {
  await signIn("learner@example.com");
  const { result: data } = renderData(() => [
    useMobileHomeQuery().data?.continueItems,
    useMobileHomeQuery().data?.recommendations.video,
    useMobileLibraryQuery(everything).data?.pages[0]?.items,
    useMobileLibraryQuery({ ...everything, filter: "continue" }).data?.pages[0]?.items,
    useMobileLibraryQuery({ ...everything, filter: "favorites" }).data?.pages[0]?.items,
    useMobileManagedContentQuery("").data?.pages[0]?.items,
    useMobileCollectionsQuery("mine").data,
    useMobileStatisticsQuery("all").data?.trend,
    useMobileCalendarQuery().data?.recentLearnedDates,
    useMobileMineQuery().data?.loginLabel,
  ]);
  await waitFor(() =>
    expect(data.current.map((list) => Boolean(list?.length))).toEqual(Array(10).fill(true)),
  );
});

test("a new favorite shows wherever the item does", async () => {
  await signIn("second@example.com");
  const { result: data } = renderData(() => ({
    items: useMobileLibraryQuery(everything).data?.pages[0]?.items ?? [],
    toggle: useToggleFavoriteMutation(),
  }));
  const find = (kind: string) => data.current.items.find((item) => item.kind === kind);
  await waitFor(() => expect(find("reading")?.isFavorited).toBe(false));
  for (const { id, kind } of [find("reading"), find("video")].flatMap((item) => item ?? []))
    await data.current.toggle.mutateAsync({ id, kind, favorited: true });
  await waitFor(() =>
    expect([find("reading"), find("video")]).toMatchObject(Array(2).fill({ isFavorited: true })),
  );
});

test("a list opens with the favorite that was set while it was closed", async () => {
  await signIn("second@example.com");
  const openList = () => renderData(() => useMobileLibraryQuery(everything).data?.pages[0]?.items[0]);
  const list = openList();
  await waitFor(() => expect(list.result.current).toBeDefined());
  const { id = "", kind = "video", isFavorited } = list.result.current ?? {};
  list.unmount();
  const { result: toggle } = renderData(useToggleFavoriteMutation);
  await toggle.current.mutateAsync({ id, kind, favorited: !isFavorited });
  const { result: reopened } = openList();
  await waitFor(() => expect(reopened.current).toMatchObject({ id, isFavorited: !isFavorited }));
});

test("a new learner puts onboarding off, which screens know without asking again", async () => {
  await signIn("new@example.com");
  const { result: data } = renderData(() => ({
    preferences: useMobileLearningPreferencesQuery(),
    defer: useDeferOnboardingMutation(),
  }));
  await waitFor(() => expect(data.current.preferences.data?.onboardingStatus).toBe("pending"));
  const { dataUpdateCount } = queryClient.getQueryState(["mobile", "learning-preferences", "usr_new"]) ?? {};
  await data.current.defer.mutateAsync();
  await waitFor(() => expect(data.current.preferences.data?.onboardingStatus).toBe("deferred"));
  expect(dataUpdateCount).toBe(1);
});
