import { browserReadingSettingsSchema, isReadingSiteDisabled } from "./browser-reading";
import { getReadingSceneActions, getReadingToolbarActions } from "./reading-actions";
import { saveWebSelectionSchema, type WebSelectionLocator, webSelectionHref } from "./web-selection";

function locate(sentence: string, quote: string, start = sentence.indexOf(quote)): WebSelectionLocator {
  const end = start + quote.length;
  const prefix = `Before. ${sentence.slice(0, start)}`.slice(-128);
  const suffix = `${sentence.slice(end)} After.`.slice(0, 128);
  return { version: 1, quote, sentence, start, end, prefix, suffix, blockPath: "", blockHash: "" };
}

const page = "https://example.com/story";

test.each([
  [
    "the middle of a sentence",
    "I like well-made tea, hot.",
    "well-made",
    "I%20like-,well%2Dmade,-tea%2C%20hot.",
  ],
  ["the start", "Tea is hot", "Tea", "Tea,-is%20hot"],
  ["a whole sentence", "Tea!", "Tea!", "Tea!"],
])("a link leads to %s", (_, sentence, quote, directive) => {
  expect(webSelectionHref(page, locate(sentence, quote))).toBe(`${page}#:~:text=${directive}`);
});

test("a quote that stands twice is found by what surrounds it, else the page alone is opened", () => {
  const sentence = "tea or tea";
  expect(webSelectionHref(page, locate(sentence, "tea", 7))).toBe(`${page}#:~:text=tea%20or-,tea`);
  const anywhere = { ...locate(sentence, "tea", 0), prefix: "tea or ", suffix: " or tea" };
  expect(webSelectionHref(page, anywhere)).toBe(page);
});

test.each([
  ["https://ann:secret@example.com/story#part:~:text=old", page],
  ["https://example.com/#/story:~:text=old", "https://example.com/#/story"],
])("%s is opened as %s", (address, clean) => {
  expect(webSelectionHref(address)).toBe(clean);
});

test("a route in the fragment keeps its place before the selection", () => {
  expect(webSelectionHref("https://example.com/#/story", locate("Tea!", "Tea!"))).toBe(
    "https://example.com/#/story:~:text=Tea!",
  );
  expect(() => webSelectionHref("ftp://example.com/")).toThrow("Unsupported page URL");
});

test("a saved selection must fit its sentence and its kind", () => {
  const selection = { pageUrl: page, title: "", kind: "word", locator: locate("Tea is hot", "Tea") };
  const messages = (change: object) =>
    saveWebSelectionSchema.safeParse({ ...selection, ...change }).error?.issues.map(({ message }) => message);
  expect(saveWebSelectionSchema.parse(selection).language).toBe("en");
  expect(messages({ locator: { ...selection.locator, end: 4 } })).toEqual(["Invalid selection range"]);
  expect(messages({ locator: locate("a".repeat(201), "a".repeat(201)) })).toEqual([
    "Selection is too long for this type",
  ]);
  expect(messages({ pageUrl: "mailto:ann@example.com" })).toEqual(["Expected HTTP(S) URL"]);
});

test("switched-off sites are kept in one form", () => {
  const sites = (disabledSites: string[]) =>
    browserReadingSettingsSchema.safeParse({ enabled: true, disabledSites }).data?.disabledSites;
  expect(
    sites(["Example.com/news", "https://example.com", "http://Local.test:8080/x", "*.Example.org."]),
  ).toEqual(["https://example.com", "http://local.test:8080", "*.example.org"]);
  for (const refused of ["*.example.org/news", "*.", "ftp://example.com", "https://ann@example.com"])
    expect(sites([refused])).toBeUndefined();
});

test.each([
  ["https://example.org/", true],
  ["https://a.b.example.org./x", true],
  ["https://notexample.org/", false],
  ["http://local.test:8080/x", true],
  ["http://local.test/x", false],
])("%s is switched off: %j", (address, expected) => {
  expect(isReadingSiteDisabled(["*.example.org", "http://local.test:8080"], address)).toBe(expected);
});

test("each scene offers its own actions first", () => {
  const enabled = (scene: "reading" | "editing", settings = {}) =>
    getReadingSceneActions(settings, scene).flatMap((action) => (action.enabled ? action.id : []));
  expect(enabled("reading")).toHaveLength(10);
  expect(enabled("editing")).toEqual(["polish", "correct", "translate"]);
  // "polish" has replaced "natural" for those who had it on.
  expect(enabled("editing", { enabledActions: ["natural", "translateSentence"] })).toEqual(["polish"]);
});

test("the toolbar holds what fits, or what was pinned", () => {
  const actions = getReadingSceneActions({}, "reading").map(({ id }) => id);
  expect(getReadingToolbarActions(actions, "phrase").primary).toEqual([
    "askZav",
    "translate",
    "readAloud",
    "correct",
    "analyze",
  ]);
  expect(getReadingToolbarActions(actions, "word", 6, ["polish", "dictionary"]).primary).toEqual([
    "dictionary",
    "polish",
  ]);
});
