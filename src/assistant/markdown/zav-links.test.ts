/*
 * Checks which screen and parameters a link of the assistant leads to, with undefined where the
 * app has none. The mocked origin makes full addresses on that host count as the app's own, so the
 * same `/review` on another host leads nowhere.
 */
import { mobileZavDestination } from "./zav-links";

// The endpoints ask the device where the app was loaded from.
jest.mock("@/server/transport/endpoints", () => ({ webAppOrigin: "https://app.brimvex.com" }));

const to = (pathname: string, params?: object) => (params ? { pathname, params } : { pathname });
/**
 * The index is 0 on purpose of the check: it has to arrive as "0", and a test for truthiness would
 * lose it.
 */
const sectionless = { documentSource: { documentSectionId: "" }, sectionIndex: 0 };
const pdfLocator = { pageNumber: 4 } as never;

test.each([
  ["/review", undefined, undefined, to("/review")],
  ["https://app.brimvex.com/learning-progress", undefined, undefined, to("/statistics")],
  ["https://elsewhere.example/review", undefined, undefined, undefined],
  ["/library/books/abc%20def", undefined, undefined, to("/reader", { id: "abc def" })],
  ["/library/books/", undefined, undefined, undefined],
  ["/library/books/a/b", undefined, undefined, undefined],
  ["/library/books/%zz", undefined, undefined, undefined],
  ["http://", undefined, undefined, undefined],
  ["/library/documents/d", sectionless, { sectionId: "s2" }, to("/reader", { id: "d", sectionIndex: "0" })],
  [
    "/library/reading/d",
    { pdfLocator },
    { pageNumber: 9 },
    to("/reader", { id: "d", pageNumber: "4", pdfLocator: '{"pageNumber":4}' }),
  ],
  [
    "/library/episode/podcast/e1",
    { startTime: 12.5 },
    { currentTime: 3 },
    to("/playback", { id: "e1", t: "12.5" }),
  ],
  ["/library/episode/movie/e1", undefined, { currentTime: 0 }, to("/playback", { id: "e1", t: "0" })],
  ["/library/notebook?tab=phrases", undefined, undefined, to("/(tabs)/learn", { tab: "vocabulary" })],
  ["/zav/abc", undefined, undefined, to("/zav", { sessionId: "abc" })],
  ["mailto:a@b.example", undefined, undefined, undefined],
])("%s with %j and %j", (href, passage, position, destination) =>
  expect(mobileZavDestination(href, passage, position)).toEqual(destination),
);
