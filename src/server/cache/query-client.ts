import { focusManager, onlineManager, QueryClient } from "@tanstack/react-query";
import { subscribeAppActive } from "@/platform/app-state";
import { readOnline, subscribeOnline } from "@/platform/network-state";
import { isSilence } from "../transport/network-failure";

/** Without a network a call fails at once, and the screen can say so; left to wait, it would look like endless loading. */
const networkMode = "always";

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      gcTime: 600_000,
      staleTime: 30_000,
      // Opening a screen shows what is known, and asks again only for what a change in the app has marked. What goes out
      // of date by itself is the screen's to refresh: see useStudyRefresh and readAnew.
      refetchOnMount: ({ state }) => state.isInvalidated,
      refetchOnWindowFocus: false,
      refetchOnReconnect: true,
      // After a silence another try would only double the learner's wait.
      retry: (failures, error) => failures < 1 && !isSilence(error),
      networkMode,
    },
    mutations: { retry: 0, networkMode },
  },
});

// On a phone the cache notices by itself neither the network nor the app's return to the front.
onlineManager.setEventListener((setOnline) => {
  let reported = false;
  const unsubscribe = subscribeOnline((online, connected = online) => {
    // What a hotel's network has refused before the learner signed in there is asked for again, as on a new network.
    if (online && reported) setOnline(false);
    reported = true;
    setOnline(connected);
  });
  // An app that starts without a network must know it, or nothing is refetched once the network is there.
  readOnline().then(
    (online) => reported || setOnline(online),
    () => {},
  );
  return unsubscribe;
});
focusManager.setEventListener((setFocused) => subscribeAppActive(setFocused));
