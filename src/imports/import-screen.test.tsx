/*
 * Renders the import page in a router against a fake server, and checks what becomes of an answer
 * that arrives after the learner has moved on to another link or tab. The answers are held back
 * and released by hand, so the test decides whether the share or the answer comes first.
 */
import { QueryClientProvider } from "@tanstack/react-query";
import { router } from "expo-router";
import { act, fireEvent, renderRouter, screen, waitFor } from "expo-router/testing-library";
import type { PropsWithChildren } from "react";
import { I18nProvider, storedLanguage } from "@/i18n/i18n-provider";
import { queryClient } from "@/server/cache/query-client";
import { fakeServer, refusedWith } from "@/server/data/fake-server";
import { ImportScreen } from "./import-screen";

let mockShared: string | undefined;
jest.mock("@/platform/incoming-shares", () => ({
  incomingShares: {
    pending: () => (mockShared ? [{ shareType: "url", value: mockShared }] : []),
    clear: () => (mockShared = undefined),
  },
}));
const mockShowAlert = jest.fn();
jest.mock("@/platform/alerts", () => ({
  // Jest hoists this factory above the constant, so the mock is looked up only when an alert is
  // shown.
  showAlert: (request: object) => mockShowAlert(request),
}));
jest.mock("@/server/session/use-user-id", () => ({ useUserId: () => "ann" }));
jest.mock("@/preferences/use-onboarding-pending", () => ({ useOnboardingPending: () => false }));

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={queryClient}>
    <I18nProvider>{children}</I18nProvider>
  </QueryClientProvider>
);

/**
 * Pads to the eleven characters of a video id: `a` becomes `a0000000000`.
 */
const link = (video: string) => `https://youtu.be/${video.padEnd(11, "0")}`;

test("a link that is shared after another one stays, with nothing beside it that is said of the other", async () => {
  // Holds the open requests. `pop` takes the answered one out, so the next `submit` can wait for a
  // length of one again.
  const answers: ((answer: object) => void)[] = [];
  fakeServer({
    "billing.rates": () => ({ mode: "credits" }),
    "episodeImports.createMineYoutube": () => new Promise((resolve) => answers.push(resolve)),
  });
  await storedLanguage.read();
  await renderRouter({ index: () => null, import: ImportScreen }, { initialUrl: "/", wrapper });
  const share = async (video: string) => {
    mockShared = link(video);
    act(() => router.navigate(`/import?shareNonce=${video}`));
    await screen.findByDisplayValue(link(video));
  };
  const start = () => screen.findByRole("button", { name: "Start import", disabled: false });
  const submit = async () => {
    fireEvent.press(await start());
    await waitFor(() => expect(answers).toHaveLength(1));
  };
  await share("a");
  await submit();
  await share("b");
  answers.pop()?.({ id: "1", created: false });
  // The button is enabled again once the answer is dealt with; only then does the absence of a
  // notice prove anything.
  await start();
  screen.getByDisplayValue(link("b"));
  expect(screen.queryByText(/^You have imported this/)).toBeNull();

  await submit();
  // Resolving with a rejected promise makes the held request fail.
  answers.pop()?.(Promise.reject(refusedWith("FORBIDDEN")));
  await screen.findByText("FORBIDDEN");
  await share("c");
  expect(screen.queryByText("FORBIDDEN")).toBeNull();

  // Of what the learner could not see any more, an alert tells.
  await submit();
  await share("d");
  answers.pop()?.(Promise.reject(refusedWith("FORBIDDEN")));
  const told = expect.objectContaining({ title: "FORBIDDEN", message: link("c") });
  await waitFor(() => expect(mockShowAlert).toHaveBeenCalledWith(told));

  // Nor can they see it behind another tab.
  await submit();
  fireEvent.press(screen.getByRole("tab", { name: "Bilibili" }));
  answers.pop()?.(Promise.reject(refusedWith("FORBIDDEN")));
  // The count includes the alert about the link before.
  await waitFor(() => expect(mockShowAlert).toHaveBeenCalledTimes(2));
});
