import type { loadNotificationTaps as load } from "./notification-taps";

// A page shows no notifications of ours, so there is nothing to tap.
export const loadNotificationTaps: typeof load = async () => ({
  last: () => null,
  clearLast: () => {},
  subscribe: () => () => {},
});
