/*
 * Checks the pure rules of browsing and paging without rendering or a server. Replies are built
 * through the real listing schema, so its defaults and its handling of broken rows are tested
 * along with the functions that use them.
 */
import {
  keepRefused,
  openFolder,
  parentDirectory,
  settleBrowser,
  showView,
  startBrowsing,
  toggleFile,
} from "./drive-browser";
import { driveListingSchema, joinDrivePages, nextDrivePage } from "./drive-files";

/**
 * Leaves out `alreadyImported` and the optional fields; the schema fills in or tolerates their
 * absence.
 */
const file = (fsId: string, serverFilename = fsId) => ({
  fsId,
  serverFilename,
  path: `/${serverFilename}`,
  isDirectory: false,
  size: 1,
  importable: true,
});
/**
 * `fields` is spread last and may override `hasMore`. Without a `nextCursor` the reply looks like
 * one from a server that knows no categories.
 */
const listing = (page: number, fields: object, ...files: object[]) =>
  driveListingSchema.parse({ page, hasMore: true, files, ...fields });

test.each([
  ["a folder goes on by pages", listing(1, {}), { page: 1 }, false, { page: 2 }],
  [
    "a category goes on by its cursor",
    listing(1, { nextCursor: 50 }),
    { page: 1 },
    true,
    { page: 2, cursor: 50 },
  ],
  [
    "a cursor that stands still ends it",
    listing(2, { nextCursor: 50 }),
    { page: 2, cursor: 50 },
    true,
    undefined,
  ],
  ["so does a missing one", listing(1, { nextCursor: null }), { page: 1 }, true, undefined],
  ["and the server's word", listing(1, { hasMore: false }), { page: 1 }, false, undefined],
])("%s", (_, reply, loaded, byCategory, next) => {
  // `toEqual` ignores undefined properties, so `{ page: 2 }` also matches a next page whose cursor
  // is undefined.
  expect(nextDrivePage(reply, loaded, byCategory)).toEqual(next);
});

test("a file that came on two pages stands once, where it came first", () => {
  // The broken entry is dropped by the parsing and does not fail the page. For "a" the map keeps
  // the first position but the later value, hence "renamed" in front.
  const pages = [
    listing(1, { nextCursor: 2 }, file("a"), file("b"), { broken: true }),
    listing(2, { nextCursor: null }, file("a", "renamed"), file("c")),
  ];
  const { files, supportsCategories } = joinDrivePages(pages);
  expect(files.map(({ name }) => name)).toEqual(["renamed", "b", "c"]);
  expect(supportsCategories).toBe(true);
  // A null cursor counts as support for categories; only an absent one does not.
  expect(joinDrivePages([listing(1, {})]).supportsCategories).toBe(false);
});

test("the place in the drive belongs to one connection and to what its server can do", () => {
  const start = startBrowsing("me");
  // `toBe` is deliberate here: an unchanged place must be the same object, not merely an equal
  // one.
  expect(settleBrowser(start, "me", undefined)).toBe(start);
  const books = showView({ ...start, categoriesAvailable: true }, "books");
  expect(settleBrowser(books, "me", true)).toBe(books);
  expect(settleBrowser(books, "me", false)).toEqual(start);
  expect(settleBrowser(openFolder(start, "/a"), "other", undefined)).toEqual(startBrowsing("other"));
  expect(["/a/b/", "/a", "/"].map(parentDirectory)).toEqual(["/a", "/", "/"]);
});

test("at most fifty files are chosen, and only refused ones stay so", () => {
  let state = startBrowsing("me");
  // The 51st call finds the selection full and returns the state as it was.
  for (let id = 1; id <= 51; id++) state = toggleFile(state, id);
  expect(state.selectedIds).toHaveLength(50);
  expect(toggleFile(state, 1).selectedIds).not.toContain(1);
  const result = (fsId: number, success: boolean, unknown: boolean) => ({
    fsId,
    success,
    unknown,
    message: "",
  });
  const results = [result(1, true, false), result(2, false, false), result(3, false, true)];
  expect(keepRefused(state, "me", results).selectedIds).toEqual([2]);
  expect(keepRefused(state, "other", results)).toBe(state);
});
