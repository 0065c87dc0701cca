/*
 * Tests the schemas and small readers of this folder side by side. Valid sample values come first,
 * and two tables run them through the schemas: one expects no error, the other changes a sample or
 * builds a bad value and expects a certain message. The tests after that cover defaults,
 * quotations, the context of a conversation, stored messages and the token budget of summaries.
 */
import type { ZodType } from "zod";
import { zavAttachmentSchema } from "./attachments";
import { zavBrowserContextSchema } from "./browser-context";
import { zavContextSchema, zavSessionContext, zavSessionContextSchema } from "./contexts";
import { googleMailWriteInput, googleWorkspaceOutput, googleWorkspaceWriteOutput } from "./google-records";
import { readZavMetadata, restoreZavMessagePart } from "./messages";
import { notionPage } from "./notion-records";
import { readZavQuotedExcerpt, zavQuotedExcerptPart } from "./positions";
import { zavReadingContext, zavReferenceSource } from "./references";
import { zavRunSchema } from "./runs";
import { sourceSummaryPlanSchema, summaryInputBudget } from "./source-summary-jobs";
import { zavBaiduImportInput } from "./tool-baidu";
import { zavGetLearningProgressInput, zavSearchMaterialsInput } from "./tool-learning";
import { zavSaveVocabularyInput, zavSearchLearningRecordsInput } from "./tool-notes";
import { zavReadSourceExcerptInput } from "./tool-sources";
import { zavReadSpeechInput, zavVoiceCommand, zavVoiceEvent } from "./voice";

const uuid = "0b9f1f52-9d0b-4a55-8f0c-3f1d2c4b5a69";
/**
 * Valid as it stands, so a case that overrides one field is refused for that field alone.
 */
const mail = { accountId: "a", to: ["ann@example.com"], subject: "Hello", body: "Hi" };
const page = { id: uuid, title: "", url: "https://www.notion.so/page" };
/**
 * Exactly 5 × 1024 × 1024 bytes, the largest size allowed; the refused case has one byte more.
 */
const picture = { id: "1", filename: "a.png", mediaType: "image/png", size: 5_242_880 };
/**
 * Its `capturedAt` also serves below as the end of a date range that starts a day later.
 */
const excerpt = {
  version: 1,
  kind: "selection",
  url: "https://example.com/",
  title: "",
  text: "Hi",
  capturedAt: "2026-01-01T00:00:00Z",
  truncated: false,
};
/**
 * Each argument lists the children of one node, and its place gives the id: the first is `n0`, the
 * second `n1`.
 */
const nodes = (...children: string[][]) =>
  children.map((list, index) => ({ id: `n${index}`, title: "", children: list, ranges: [] }));
/**
 * Children stand before their parent and the root comes last. The refused plans break this order:
 * in one `n1` names the later `n2` as its child, in the other the root is `n1`, which is not the
 * last node.
 */
const plan = { version: 1, root: "n2", nodes: nodes([], [], ["n0", "n1"]) };

// The range across time zones starts at 17:00 UTC on January 1 and ends an hour later, though as
// plain strings the start would sort after the end. The check is on the error and not on a flag,
// so a failing case prints its issues.
test.each<[name: string, schema: ZodType, value: unknown]>([
  ["a picture of the largest size", zavAttachmentSchema, picture],
  ["an excerpt of a web page", zavBrowserContextSchema, excerpt],
  [
    "a range across time zones",
    zavSearchLearningRecordsInput,
    { from: "2026-01-02T01:00:00+08:00", to: "2026-01-01T18:00:00Z" },
  ],
  ["a write that nobody confirmed", googleWorkspaceWriteOutput, { status: "unknown" }],
  ["a page of Notion", notionPage, page],
  [
    "a run that has not failed, from a call",
    zavRunSchema,
    { id: "r", sessionId: "s", status: "running", model: "", error: null, clientRequestId: null },
  ],
  ["a plan of summaries", sourceSummaryPlanSchema, plan],
  ["an event that says more than we know", zavVoiceEvent, { type: "ready", id: "v", region: "eu" }],
])("%s is fine", (_, schema, value) => expect(schema.safeParse(value).error).toBeUndefined());

// The issue need only be a part of the message. Several cases sit right at a limit: 4001
// characters of selection, a line break after a mail address, or a host that ends in "notion.so"
// without a dot before it. The status "unknown", fine for a Google write above, is refused for a
// read.
test.each<[schema: ZodType, issue: string, value: unknown]>([
  [zavContextSchema, "Invalid conversation context", { type: "general", id: "s" }],
  [zavContextSchema, "Invalid conversation context", { type: "sentence" }],
  [zavSessionContextSchema, "Material conversations were replaced", { type: "episode", id: "e" }],
  [zavAttachmentSchema, "Too big", { ...picture, size: 5_242_881 }],
  [zavBrowserContextSchema, "Expected a sanitized", { ...excerpt, url: "https://me@example.com/" }],
  [zavBrowserContextSchema, "Selection is too long", { ...excerpt, text: "a".repeat(4001) }],
  [zavSaveVocabularyInput, "Provide words only", { scope: "allCards", words: ["a"] }],
  [zavSaveVocabularyInput, "Provide words only", { scope: "words" }],
  [
    zavSearchLearningRecordsInput,
    "Invalid date range",
    { from: "2026-01-02T00:00:00Z", to: excerpt.capturedAt },
  ],
  [zavSearchMaterialsInput, "Choose either level or levels", { level: "B1", levels: ["B1"] }],
  [zavSearchMaterialsInput, "level is required", { includeNextLevel: true }],
  [zavGetLearningProgressInput, "Choose either the conversation", { currentMaterial: true, sourceRef: "r" }],
  [zavReadSourceExcerptInput, "Choose one position", { sectionIndex: 0, time: 0 }],
  [zavBaiduImportInput, "Invalid string", { accountId: "a", files: [{ fsId: "12ab" }] }],
  [googleMailWriteInput, "Invalid string", { ...mail, subject: "Hi\nBcc: b@example.com" }],
  [googleMailWriteInput, "Invalid email", { ...mail, to: ["a@example.com\n"] }],
  [googleWorkspaceOutput, "Invalid", { status: "unknown" }],
  [notionPage, "Expected a Notion page", { ...page, url: "http://notion.so/page" }],
  [notionPage, "Expected a Notion page", { ...page, url: "https://evilnotion.so/page" }],
  [sourceSummaryPlanSchema, "Chapter plans require budget", { ...plan, version: 3 }],
  [sourceSummaryPlanSchema, "Plan must be ordered", { ...plan, nodes: nodes([], ["n2"], []) }],
  [sourceSummaryPlanSchema, "Plan must end at its root", { ...plan, root: "n1" }],
  [zavVoiceCommand, "Unrecognized key", { type: "finish", now: true }],
  [zavVoiceEvent, "expected string", { type: "transcript", text: "a", final: true }],
])("%#: refused with “%s”", (schema, issue, value) => {
  // A value that passes has no error and leaves an empty list, so the joined text is "" and the
  // expectation fails as it should.
  const { issues = [] } = schema.safeParse(value).error ?? {};
  expect(issues.map(({ message }) => message).join("\n")).toContain(issue);
});

test("what a request leaves out has its default", () => {
  // Reading aloud and calls have different default voices.
  expect(zavReadSpeechInput.parse({ requestId: uuid }).voice).toBe("longanyang");
  expect(zavVoiceCommand.parse({ type: "auth", ticket: uuid })).toMatchObject({ callVoice: "longanqian" });
  // `toEqual` compares the whole object, so a new default in this schema has to be added here as
  // well.
  expect(zavSearchMaterialsInput.parse({})).toEqual({
    type: "all",
    includeNextLevel: false,
    page: 1,
    limit: 10,
  });
});

// The wave takes two code units, so 3999 letters and the wave make 4001, one over the limit; the
// cut drops the whole character and not half of it. With a `sourceRef` but no kind, the text was
// merely in view and nothing is quoted. Without either, the plain text is quoted.
test.each([
  [{ excerpt: "  " }, undefined],
  [{ excerpt: `${"a".repeat(3999)}🌊` }, "a".repeat(3999)],
  [{ excerpt: "x", sourceRef: "reference:episode:e" }, undefined],
  [
    { excerpt: "x", sourceRef: "reference:episode:e", excerptKind: "word" as const },
    { kind: "word", text: "x" },
  ],
])("a question quotes only what was chosen (%#)", (position, data) =>
  expect(zavQuotedExcerptPart(position)?.data).toEqual(data),
);

test("a quotation is read in both its forms", () => {
  expect(readZavQuotedExcerpt("Hello.")).toEqual({ kind: "sentence", text: "Hello." });
  // "clause" is not a known kind, and the reader answers undefined instead of throwing.
  expect(readZavQuotedExcerpt({ kind: "clause", text: "x" })).toBeUndefined();
});

test("a material's conversation is a general one that knows where the learner is", () => {
  const material = { type: "episode", id: "e" } as const;
  expect(zavSessionContext(material)).toEqual({ type: "general" });
  // The stored context has lost the episode. It is found again because the position's `sourceRef`,
  // "reference:episode:e", matches one of the references; without a position the context is
  // general.
  expect(zavReadingContext([material], { sourceRef: zavReferenceSource(material) })).toEqual(material);
  expect(zavReadingContext([material], undefined)).toEqual({ type: "general" });
});

test("stored messages come back in the form of today", () => {
  const summary = { type: "sentence-summary", text: "A" };
  // The whole stored part becomes the data, its old `type` included.
  expect(restoreZavMessagePart(summary)).toEqual({ type: "data-sentence-summary", data: summary });
  const failed = { type: "tool-searchWeb", state: "output-error" };
  expect(restoreZavMessagePart(failed)).toEqual({ ...failed, input: null });
  const done = { type: "dynamic-tool", state: "output-available" };
  // `toBe` asks for the same object: a part that needs no change is handed back uncopied.
  expect(restoreZavMessagePart(done)).toBe(done);
  // The empty sentence breaks the minimum of one character, yet only that field is lost and the
  // operation id survives.
  const metadata = { creditOperationId: "c", sentenceAnalysisAction: { sentence: "" } };
  expect(readZavMetadata({ metadata })).toEqual({ creditOperationId: "c" });
  // Null is not an object, so the fallback of the whole schema applies.
  expect(readZavMetadata({ metadata: null })).toEqual({});
});

test.each([
  [8192, 4505],
  [128_000, 32_768],
])("a model with room for %d tokens gets %d at once", (contextWindowTokens, inputTokens) => {
  // The input limit lies far above both windows, so the window is what makes the results differ.
  // The budget does not grow in step with it: over half of 8192, but about a quarter of 128,000.
  const limits = { contextWindowTokens, maxInputTokens: 1_000_000 };
  expect(summaryInputBudget("bailian", "qwen3.8-flash", limits).inputTokens).toBe(inputTokens);
});
