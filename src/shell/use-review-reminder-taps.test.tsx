/*
 * Runs the tap hook in a router against a fake notification system, whose last tap and listener
 * the tests reach through `mockSystem`. A tap must open the review once for its key, whether it
 * comes as the last one or through the listener, and a reminder left over from elsewhere must be
 * cancelled.
 */
import { router, Stack } from "expo-router";
import { act, renderRouter, waitFor } from "expo-router/testing-library";
import type { NotificationTap } from "@/platform/notification-taps";
import { useReviewReminderTaps } from "./use-review-reminder-taps";

const mockSystem = {
  last: null as NotificationTap | null,
  report: (_tap: NotificationTap) => {},
};
jest.mock("@/platform/notification-taps", () => ({
  loadNotificationTaps: async () => {
    // As the heavy module behind it, which comes when the first view stands.
    await new Promise((loaded) => setTimeout(loaded));
    return {
      last: () => mockSystem.last,
      clearLast: () => {
        mockSystem.last = null;
      },
      subscribe: (listener: typeof mockSystem.report) => {
        // Keeps the hook's own listener, so that a test plays a tap by calling `report`.
        mockSystem.report = listener;
        return () => {};
      },
    };
  },
}));
const mockCancel = jest.fn();
jest.mock("@/platform/local-notifications", () => ({
  localNotifications: {
    scheduled: async () => [{ id: "of an earlier phone", data: { pathname: "/review" } }],
    cancel: async (id: string) => mockCancel(id),
  },
}));

/**
 * Only the key tells two taps apart, since all reminders lead to the same path.
 */
const reminder = (key: string): NotificationTap => ({ key, data: { pathname: "/review" } });

function Layout() {
  useReviewReminderTaps("authenticated");
  return <Stack />;
}

test("a tap on the reminder opens the review once, also while it is open", async () => {
  const started = reminder("monday");
  // Set before the render, as for a tap that started the app.
  mockSystem.last = started;
  const screens = await renderRouter({ _layout: Layout, index: () => null, review: () => null });
  await waitFor(() => expect(screens.getPathname()).toBe("/review"));
  expect(mockSystem.last).toBeNull();

  // Monday's key is already known, so this repeat does nothing. Tuesday's is new, but `navigate`
  // stays on the open review, and one step back therefore reaches home.
  act(() => mockSystem.report(started));
  act(() => mockSystem.report(reminder("tuesday")));
  act(() => router.back());
  expect(screens.getPathname()).toBe("/");

  // The keys outlast the visit to the review: Monday's tap still opens nothing, while Wednesday's
  // does.
  act(() => mockSystem.report(started));
  expect(screens.getPathname()).toBe("/");
  act(() => mockSystem.report(reminder("wednesday")));
  expect(screens.getPathname()).toBe("/review");
});

test("a reminder that came with a backup and is off here does not ring on", async () => {
  await renderRouter({ _layout: Layout, index: () => null });
  // Cancelling comes last in the hook's start, after the taps module has loaded, hence the wait.
  await waitFor(() => expect(mockCancel).toHaveBeenCalledWith("of an earlier phone"));
});
