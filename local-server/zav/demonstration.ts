/*
 * Draws the cards of tools in the chat on request, either by making real calls or by writing the
 * chunks of a made-up one. Both ways take their input from one table of sample calls. A real call
 * goes through the Toolbox; a made-up one is written straight to the reply, chunk by chunk, up to
 * the state that is wanted. Either way a closing sentence ends the reply.
 */
import { Toolbox, type ToolInputs } from "./tools";
import type { ToolContext } from "./tools-notes";
import type { ReplyWriter } from "./writer";

const sourceRef = "reference:episode:epi_5b0c7a521e0f4c399b516f0d2a7e4c11";
const notion = "0b9f1f52-9d0b-4a55-8f0c-000000000001";
/**
 * Serves the draft and the sent mail alike; readGmail borrows its account.
 */
const mail = {
  accountId: "gmail_account",
  to: ["anna@example.com"],
  subject: "Hello",
  body: "See you at nine.",
};

/** One call of each tool that brings something. */
const calls: ToolInputs = {
  searchWeb: { query: "harbour" },
  fetchWeb: { url: "https://example.com/harbour-words" },
  lookupDictionary: { query: "harbours" },
  saveVocabulary: { scope: "words", words: ["harbour", "ferry"] },
  saveSentence: { sentences: [{ text: "The ferry leaves the harbour at nine." }] },
  searchLearningRecords: { limit: 3 },
  getReviewQueue: {},
  submitReviewResult: { word: "harbour", rating: 3 },
  getLearningOverview: { range: "7d" },
  getLearningProgress: {},
  searchPastConversations: { query: "a" },
  searchMaterials: { limit: 3 },
  readSourceExcerpt: { sourceRef, time: 30 },
  searchSourceText: { sourceRef, query: "bus" },
  getSourceOverview: { sourceRef },
  getSourceSummary: { sourceRef },
  citeSources: { refs: [`${sourceRef}#0.0`] },
  searchBaiduNetdiskFiles: { query: "note" },
  listBaiduNetdiskFiles: {},
  searchNotionPages: {},
  readNotionPage: { pageId: notion },
  saveNotionNote: { title: "Harbour words", content: "harbour, quay" },
  appendNotionNote: { pageId: notion, content: "ferry" },
  searchOneNotePages: { query: "" },
  listOneNoteLocations: {},
  readOneNotePage: { accountId: "onenote_account", pageId: "page-2" },
  saveOneNoteNote: { title: "Harbour words", text: "harbour, quay" },
  appendOneNoteNote: { accountId: "onenote_account", pageId: "page-1", text: "ferry" },
  searchGmail: { query: "" },
  readGmail: { accountId: mail.accountId, messageId: "mail_2" },
  createGmailDraft: mail,
  sendGmail: mail,
  searchGoogleDrive: { query: "" },
  readGoogleDrive: { accountId: "google_drive_account", fileId: "file_1" },
  createGoogleDriveFile: { accountId: "google_drive_account", name: "Words", text: "", format: "text" },
  updateGoogleDriveFile: {
    accountId: "google_drive_account",
    fileId: "file_2",
    revision: "1",
    text: "quay",
    mode: "append",
  },
};

/** Every tool once, for a look at its card. */
export async function demonstrateTools(reply: ReplyWriter, context: ToolContext) {
  const tools = new Toolbox(context, reply);
  // One call is awaited before the next begins, so the cards appear in the order of the table.
  for (const name of Object.keys(calls) as (keyof ToolInputs)[]) await tools.demonstrate(name, calls[name]);
  await reply.say("These were all the tools.");
}

/** How long an unfinished call can be looked at while the reply goes on. */
const lookTime = 5000;

/** One call that stays in a state of its own, or ends with the output that is named. */
export async function showToolState(
  reply: ReplyWriter,
  context: ToolContext,
  toolName: string,
  state: string,
) {
  // Only this state makes a real call. Asking for an own property keeps inherited names such as
  // "toString" from passing as tools.
  if (state === "output-available" && Object.hasOwn(calls, toolName)) {
    const name = toolName as keyof ToolInputs;
    await new Toolbox(context, reply).demonstrate(name, calls[name]);
    return reply.say(`That was ${toolName}.`);
  }
  // The same id in the chunks below makes them one card.
  const call = { toolCallId: "call_shown", toolName };
  // A tool that is not in the table gets an empty input, so a card can be shown for a name that
  // the table lacks.
  const input = Object.hasOwn(calls, toolName) ? calls[toolName as keyof ToolInputs] : {};
  reply.write({ type: "tool-input-start", ...call });
  // For "input-streaming" the call stops at its start, and the input stays incomplete.
  if (state !== "input-streaming") reply.write({ type: "tool-input-available", ...call, input });
  // Fits states that begin with "approval" and also "output-denied", since a call can be denied
  // only after it was asked about.
  if (/^approval|denied/.test(state))
    reply.write({ type: "tool-approval-request", ...call, approvalId: "approval" });
  const approval = { id: "approval", approved: state === "approval-responded" };
  // No chunk written here carries the learner's decision, so it is handed to the writer along with
  // the state. Approved is true for "approval-responded" and false for "output-denied".
  if (state === "approval-responded" || state === "output-denied") reply.storedCall = { state, approval };
  if (state === "output-denied") reply.write({ type: "tool-output-denied", ...call });
  else if (state === "output-error")
    reply.write({ type: "tool-output-error", ...call, errorText: "The tool broke." });
  else if (/^(input|approval)-/.test(state)) await reply.pause(lookTime);
  else {
    // Other states become the status of an output: "failed" gives { status: "failed" } with a
    // message. "invalid" gives an output without a status.
    const output =
      state === "invalid" ? { nonsense: true } : { status: state, message: "The service says no." };
    reply.write({ type: "tool-output-available", ...call, output });
  }
  await reply.say(`That was ${toolName}: ${state}.`);
}
