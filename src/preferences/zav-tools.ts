/** What the learner can allow the assistant to do. */
const zavToolKeys = [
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

export const forEachTool = <Value>(value: Value) =>
  Object.fromEntries(zavToolKeys.map((key) => [key, value])) as Record<ZavTool, Value>;

export const defaultZavTools: ZavTools = forEachTool(true);
