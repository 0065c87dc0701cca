import { QueryClientProvider } from "@tanstack/react-query";
import { renderHook, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

let server: Awaited<ReturnType<typeof startServer>>;

// The client reads its server's address when it is loaded, so it is loaded once the server stands.
const load = () => ({
  ...(require("@/server/session/session") as typeof import("@/server/session/session")),
  ...(require("@/server/session/sign-in") as typeof import("@/server/session/sign-in")),
  ...(require("@/server/cache/query-client") as typeof import("@/server/cache/query-client")),
  ...(require("@/account/profile/queries") as typeof import("@/account/profile/queries")),
  ...(require("./collections/all-collections") as typeof import("./collections/all-collections")),
  ...(require("./queries") as typeof import("./queries")),
  ...(require("./favorite-toggle") as typeof import("./favorite-toggle")),
  ...(require("@/server/data/home") as typeof import("@/server/data/home")),
  ...(require("@/server/data/learning-preferences") as typeof import("@/server/data/learning-preferences")),
  ...(require("./own/queries") as typeof import("./own/queries")),
  ...(require("@/server/data/study-figures") as typeof import("@/server/data/study-figures")),
});
let app: ReturnType<typeof load>;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  process.env.EXPO_PUBLIC_API_URL = server.baseURL;
  app = load();
  // The cache reports changes by itself, outside of anything that a test could wrap.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});
afterEach(async () => {
  jest.restoreAllMocks();
  await app.clearSession();
});
afterAll(() => {
  // What is still in the cache would keep the test run waiting until it expires.
  app.queryClient.clear();
  return server.close();
});

async function signIn(email: string) {
  await app.sendEmailOtp(email, "en-US");
  await app.verifyEmailOtp(email, server.codes.get(email) ?? "");
}

function renderData<Result>(hook: () => Result) {
  const wrapper = ({ children }: PropsWithChildren) => (
    <QueryClientProvider client={app.queryClient}>{children}</QueryClientProvider>
  );
  return renderHook(hook, { wrapper });
}

const everything = { filter: "all", level: "all", language: "all" };

test("a learner's home, lists, uploads, profile and figures come from the server", async () => {
  await signIn("learner@example.com");
  const { result: data } = renderData(() => [
    app.useMobileHomeQuery().data?.continueItems,
    app.useMobileHomeQuery().data?.recommendations.video,
    app.useMobileLibraryQuery(everything).data?.pages[0]?.items,
    app.useMobileLibraryQuery({ ...everything, filter: "continue" }).data?.pages[0]?.items,
    app.useMobileLibraryQuery({ ...everything, filter: "favorites" }).data?.pages[0]?.items,
    app.useMobileManagedContentQuery("").data?.pages[0]?.items,
    app.useMobileCollectionsQuery("mine").data,
    app.useMobileStatisticsQuery("all").data?.trend,
    app.useMobileCalendarQuery().data?.recentLearnedDates,
    app.useMobileMineQuery().data?.loginLabel,
  ]);
  await waitFor(() =>
    expect(data.current.map((list) => Boolean(list?.length))).toEqual(Array(10).fill(true)),
  );
});

test("a new favorite shows wherever the item does", async () => {
  await signIn("second@example.com");
  const { result: data } = renderData(() => ({
    items: app.useMobileLibraryQuery(everything).data?.pages[0]?.items ?? [],
    toggle: app.useToggleFavoriteMutation(),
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
  const openList = () => renderData(() => app.useMobileLibraryQuery(everything).data?.pages[0]?.items[0]);
  const list = openList();
  await waitFor(() => expect(list.result.current).toBeDefined());
  const { id = "", kind = "video", isFavorited } = list.result.current ?? {};
  list.unmount();
  const { result: toggle } = renderData(app.useToggleFavoriteMutation);
  await toggle.current.mutateAsync({ id, kind, favorited: !isFavorited });
  const { result: reopened } = openList();
  await waitFor(() => expect(reopened.current).toMatchObject({ id, isFavorited: !isFavorited }));
});

test("a new learner puts onboarding off, which screens know without asking again", async () => {
  await signIn("new@example.com");
  const { result: data } = renderData(() => ({
    preferences: app.useMobileLearningPreferencesQuery(),
    defer: app.useDeferOnboardingMutation(),
  }));
  await waitFor(() => expect(data.current.preferences.data?.onboardingStatus).toBe("pending"));
  const { dataUpdateCount } =
    app.queryClient.getQueryState(["mobile", "learning-preferences", "usr_new"]) ?? {};
  await data.current.defer.mutateAsync();
  await waitFor(() => expect(data.current.preferences.data?.onboardingStatus).toBe("deferred"));
  expect(dataUpdateCount).toBe(1);
});
