import { z } from "zod";

/** What the assistant may do, in the order of its settings screen. */
export const zavToolKeys = [
  "searchWeb",
  "lookupDictionary",
  "saveVocabulary",
  "searchLearningRecords",
  "readSourceExcerpt",
  "saveSentence",
  "searchMaterials",
  "searchBaiduNetdiskFiles",
  "listBaiduNetdiskFiles",
  "getLearningOverview",
  "searchSourceText",
  "getReviewQueue",
  "submitReviewResult",
  "searchPastConversations",
  "getLearningProgress",
  "searchGmail",
  "searchOneNotePages",
  "listOneNoteLocations",
  "readOneNotePage",
  "saveOneNoteNote",
  "readGmail",
  "searchGoogleDrive",
  "readGoogleDrive",
  "createGmailDraft",
  "sendGmail",
  "createGoogleDriveFile",
  "updateGoogleDriveFile",
  "searchNotionPages",
  "readNotionPage",
  "saveNotionNote",
] as const;
export type ZavTool = (typeof zavToolKeys)[number];
export type ZavTools = Record<ZavTool, boolean>;

const forEachTool = <Value>(value: Value) =>
  Object.fromEntries(zavToolKeys.map((key) => [key, value])) as Record<ZavTool, Value>;

export const defaultZavTools: ZavTools = forEachTool(true);

/** Tools that came later are on in records from before. */
export const zavToolsSchema = z.strictObject({
  ...forEachTool(z.boolean().default(true)),
  lookupDictionary: z.boolean(),
  saveVocabulary: z.boolean(),
});

/** Without defaults: switching one tool must not touch the others. */
export const zavToolsPatchSchema = z.strictObject(forEachTool(z.boolean())).partial();
