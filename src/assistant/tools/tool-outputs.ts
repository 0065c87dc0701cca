/*
 * Ties each tool name to the zod schema of its output and derives the name and output types from
 * that one table. `readToolOutput` takes a message part, finds the schema by the part's tool name
 * and returns the parsed value or undefined. The call states and the result rows both read through
 * it, so a change to an entry affects what counts as a failed call as well as what is shown.
 */
import type { z } from "zod";
import { googleWorkspaceOutput, googleWorkspaceWriteOutput } from "../records/google-records";
import { toolName, type ZavToolPart } from "../records/messages";
import {
  readNotionPageOutput,
  saveNotionNoteOutput,
  searchNotionPagesOutput,
} from "../records/notion-records";
import { oneNoteOutput } from "../records/onenote-records";
import { sourceSummaryOutputSchema } from "../records/source-summary";
import { zavSearchBaiduNetdiskFilesOutput } from "../records/tool-baidu";
import {
  zavGetLearningOverviewOutput,
  zavGetLearningProgressOutput,
  zavSearchMaterialsOutput,
} from "../records/tool-learning";
import {
  zavGetReviewQueueOutput,
  zavSaveSentenceOutput,
  zavSaveVocabularyOutput,
  zavSearchLearningRecordsOutput,
  zavSearchPastConversationsOutput,
  zavSubmitReviewResultOutput,
} from "../records/tool-notes";
import {
  zavCiteSourcesOutput,
  zavReadSourceExcerptOutput,
  zavSearchSourceTextOutput,
  zavSourceOverviewOutput,
} from "../records/tool-sources";
import { dictionaryOutput, zavFetchWebOutput, zavSearchWebOutput } from "../records/tool-web";

/** Every tool that the server may call, with what it returns. */
export const zavToolOutputs = {
  searchWeb: zavSearchWebOutput,
  fetchWeb: zavFetchWebOutput,
  searchOneNotePages: oneNoteOutput,
  listOneNoteLocations: oneNoteOutput,
  readOneNotePage: oneNoteOutput,
  saveOneNoteNote: oneNoteOutput,
  appendOneNoteNote: oneNoteOutput,
  getReviewQueue: zavGetReviewQueueOutput,
  submitReviewResult: zavSubmitReviewResultOutput,
  searchPastConversations: zavSearchPastConversationsOutput,
  lookupDictionary: dictionaryOutput,
  searchLearningRecords: zavSearchLearningRecordsOutput,
  searchMaterials: zavSearchMaterialsOutput,
  readSourceExcerpt: zavReadSourceExcerptOutput,
  getSourceOverview: zavSourceOverviewOutput,
  getSourceSummary: sourceSummaryOutputSchema,
  citeSources: zavCiteSourcesOutput,
  saveSentence: zavSaveSentenceOutput,
  saveVocabulary: zavSaveVocabularyOutput,
  getLearningOverview: zavGetLearningOverviewOutput,
  searchSourceText: zavSearchSourceTextOutput,
  getLearningProgress: zavGetLearningProgressOutput,
  searchBaiduNetdiskFiles: zavSearchBaiduNetdiskFilesOutput,
  listBaiduNetdiskFiles: zavSearchBaiduNetdiskFilesOutput,
  searchNotionPages: searchNotionPagesOutput,
  readNotionPage: readNotionPageOutput,
  searchGmail: googleWorkspaceOutput,
  readGmail: googleWorkspaceOutput,
  searchGoogleDrive: googleWorkspaceOutput,
  readGoogleDrive: googleWorkspaceOutput,
  createGmailDraft: googleWorkspaceWriteOutput,
  sendGmail: googleWorkspaceWriteOutput,
  createGoogleDriveFile: googleWorkspaceWriteOutput,
  updateGoogleDriveFile: googleWorkspaceWriteOutput,
  saveNotionNote: saveNotionNoteOutput,
  appendNotionNote: saveNotionNoteOutput,
} satisfies Record<string, z.ZodType>;

/**
 * Comes from the table's keys, so adding a tool there widens this type and what `knownTool`
 * accepts.
 */
export type ZavToolName = keyof typeof zavToolOutputs;
/**
 * The type after parsing, with any defaults and transforms of the schema applied. Without a name
 * it is the union of all outputs.
 */
export type ZavToolOutput<Name extends ZavToolName = ZavToolName> = z.output<(typeof zavToolOutputs)[Name]>;

/**
 * Looks at own keys only. With `in`, a tool called `constructor` would be found on
 * Object.prototype, and `readToolOutput` would then call `safeParse` on something that is no
 * schema. The type predicate lets callers index the table by the name.
 */
export const knownTool = (name: string): name is ZavToolName => Object.hasOwn(zavToolOutputs, name);

/**
 * What a call returned; nothing as long as it has not ended, and where it is not what the tool returns. A caller
 * that knows which tools the call can be of names them.
 */
export function readToolOutput<Name extends ZavToolName = ZavToolName>(
  part: ZavToolPart,
): ZavToolOutput<Name> | undefined {
  const name = toolName(part);
  // Undefined here does not say why. A caller that must tell a call still under way from a bad
  // output has to look at the state itself, as `getToolCallState` does before it reads.
  if (part.state !== "output-available" || !knownTool(name)) return undefined;
  // `safeParse` does not throw, and its `data` is undefined when the output does not fit. The cast
  // takes the caller's `Name` on trust: the schema follows the part, so naming the wrong tools
  // gives a value of the wrong type without an error.
  return zavToolOutputs[name].safeParse(part.output).data as ZavToolOutput<Name> | undefined;
}
