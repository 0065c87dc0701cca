import type { ConnectionProvider, StorageConnectionProvider } from "@/account/connections/connection-records";
import type { ZavTool, ZavTools } from "@/preferences/zav-tools";
import { zavConnectorProviders } from "../records/connectors";

/** The outside service that each tool works in, in the order of the settings. */
const providers = {
  searchWeb: null,
  lookupDictionary: null,
  saveVocabulary: null,
  searchLearningRecords: null,
  readSourceExcerpt: null,
  saveSentence: null,
  searchMaterials: null,
  getLearningOverview: null,
  searchSourceText: null,
  getLearningProgress: null,
  getReviewQueue: null,
  submitReviewResult: null,
  searchPastConversations: null,
  searchBaiduNetdiskFiles: "baidu_netdisk",
  listBaiduNetdiskFiles: "baidu_netdisk",
  searchNotionPages: "notion",
  readNotionPage: "notion",
  saveNotionNote: "notion",
  searchOneNotePages: "onenote",
  listOneNoteLocations: "onenote",
  readOneNotePage: "onenote",
  saveOneNoteNote: "onenote",
  searchGmail: "gmail",
  readGmail: "gmail",
  createGmailDraft: "gmail",
  sendGmail: "gmail",
  searchGoogleDrive: "google_drive",
  readGoogleDrive: "google_drive",
  createGoogleDriveFile: "google_drive",
  updateGoogleDriveFile: "google_drive",
} satisfies Record<ZavTool, ConnectionProvider | null>;

/** The tools that the learner may switch on and off. */
export const zavToolCatalog = Object.entries(providers).map(([key, provider]) => ({
  key: key as ZavTool,
  provider,
}));
type CatalogEntry = (typeof zavToolCatalog)[number];

export const parseZavConnector = (value: string): ConnectionProvider | undefined =>
  zavConnectorProviders.find((provider) => provider === value);

const switchedOff = (switches: ZavTools, isOff: (entry: CatalogEntry) => boolean): ZavTools => ({
  ...switches,
  ...Object.fromEntries(zavToolCatalog.filter(isOff).map(({ key }) => [key, false])),
});

/** The switches in force: a tool without its service is off. */
export const effectiveZavTools = (
  switches: ZavTools,
  rows: readonly Pick<StorageConnectionProvider, "provider" | "zavAvailable">[],
) =>
  switchedOff(
    switches,
    ({ provider }) =>
      provider !== null && !rows.some((row) => row.provider === provider && row.zavAvailable === true),
  );

/** The switches in force for a browser extension, which has neither the services nor a card to answer a review on. */
export const extensionZavTools = (switches: ZavTools) =>
  switchedOff(switches, ({ key, provider }) => provider !== null || key === "submitReviewResult");
