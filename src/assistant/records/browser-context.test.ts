/*
 * Checks the three outcomes of fitting a page beside a question: returned as the same object, cut,
 * or undefined.
 */
import {
  browserRequestWithinBudget,
  fitBrowserContextToBudget,
  type ZavBrowserContext,
} from "./browser-context";

const page = (text: string): ZavBrowserContext => ({
  version: 1,
  kind: "page",
  url: "https://example.com/",
  title: "",
  text,
  capturedAt: "2026-01-01T00:00:00Z",
  truncated: false,
});

test("a web page is cut only as far as the question beside it demands, and never through a character", () => {
  const short = page("Short");
  expect(fitBrowserContextToBudget("Why?", short)).toBe(short);

  // Each wave takes two UTF-16 units, so this text of 20,000 units and the question of 20,000
  // cannot share a request of 30,000.
  const long = page("🌊".repeat(10_000));
  const question = "?".repeat(20_000);
  const cut = fitBrowserContextToBudget(question, long);
  expect(cut).toMatchObject({ truncated: true, text: expect.stringMatching(/^(🌊)+$/u) });
  expect(browserRequestWithinBudget(question, page(`${cut?.text}🌊`))).toBe(false);
  expect(fitBrowserContextToBudget("?".repeat(30_000), page("x"))).toBeUndefined();
});
