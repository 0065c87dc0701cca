/*
 * Checks which tab shows when an address and a remembered press disagree.
 */
import { mobileLearnTab, shownTab } from "./learn-tab";

test("a pressed tab stays until another address asks for another one", () => {
  const pressed = { tab: "sentences", routeTab: "overview" } as const;
  expect(shownTab(mobileLearnTab(undefined), pressed)).toBe("sentences");
  expect(shownTab(mobileLearnTab("vocabulary"), pressed)).toBe("vocabulary");
  // An unknown name, even one that plain objects inherit, falls back to vocabulary.
  expect(shownTab(mobileLearnTab("constructor"), undefined)).toBe("vocabulary");
  expect(shownTab(mobileLearnTab("phrases"), undefined)).toBe("phrases");
});
