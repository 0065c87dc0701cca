/*
 * Checks which tools remain on once missing services and the learner's own switches are applied,
 * for the app and for a browser extension.
 */
import { defaultZavTools } from "@/preferences/zav-tools";
import { effectiveZavTools, extensionZavTools, parseZavConnector, zavToolCatalog } from "./tool-catalog";

const countOn = (tools: object) => Object.values(tools).filter(Boolean).length;

test("a tool is in force only where its service can be used, and never when it is switched off", () => {
  const rows = [
    { provider: "notion", zavAvailable: true },
    { provider: "gmail", zavAvailable: false },
  ] as const;
  const inForce = effectiveZavTools({ ...defaultZavTools, readNotionPage: false }, rows);
  expect(inForce).toMatchObject({ searchNotionPages: true, readNotionPage: false, searchGmail: false });
  // Thirteen tools need no service and Notion adds two, its third being switched off: 15. The
  // extension keeps the thirteen without `submitReviewResult`: 12.
  expect([countOn(inForce), countOn(extensionZavTools(defaultZavTools))]).toEqual([15, 12]);
  expect(zavToolCatalog).toHaveLength(30);
  expect([parseZavConnector("notion"), parseZavConnector("Notion")]).toEqual(["notion", undefined]);
});
