/*
 * Takes the home query through a change of day against the fake server. One answer function
 * serves, fails and serves again as the shared `title` changes, while `mockToday` moves the date
 * that the hook sees.
 */
import { waitFor } from "@testing-library/react-native";
import { fakeServer, renderWithCache } from "./fake-server";
import { useMobileHomeQuery } from "./home";

let mockToday = new Date(2026, 3, 12);
// Jest lifts this call above the imports and lets the factory use an outer variable only if its
// name begins with "mock".
jest.mock("../cache/use-local-date", () => ({ useLocalDate: () => mockToday }));

test("the view of yesterday stands until that of today is there, also without a network", async () => {
  let title: string | undefined = "Yesterday's film";
  fakeServer({
    "recommendations.list": () => {
      if (!title) throw new Error("No network");
      return { sections: { video: [{ id: "1", title }] } };
    },
  });
  const { result, rerender } = renderWithCache(useMobileHomeQuery);
  const shown = () => result.current.data?.recommendations.video[0]?.title;
  await waitFor(() => expect(shown()).toBe(title));

  // Without a title the answer throws, so the new day's load fails while its initial data stays on
  // show.
  title = undefined;
  mockToday = new Date(2026, 3, 13);
  rerender({});
  await waitFor(() => expect(result.current.isError).toBe(true));
  expect(shown()).toBe("Yesterday's film");
  title = "Today's film";
  await result.current.refetch();
  await waitFor(() => expect(shown()).toBe(title));
});
