/** @jest-environment-options { "localServer": true } */
import { randomUUID } from "node:crypto";
import english from "../../src/i18n/assistant/en-US.json";
import chinese from "../../src/i18n/assistant/zh-CN.json";
import { signedIn } from "../test-learner";

/**
 * Filled once by beforeAll and shared by the tests below, so what one test changes for this
 * learner can be met by a later one.
 */
let learner: Awaited<ReturnType<typeof signedIn>>;
let sentenceId: string;

beforeAll(async () => {
  learner = await signedIn();
  // Read here because the tables of test.each are built while the file loads, before beforeAll
  // runs. Without a stored sentence the id is empty.
  sentenceId = localServer.world.notes.usr_learner?.sentences[0]?.id ?? "";
});

/**
 * Taken from the API client, so a changed input of startRun shows up here as a type error.
 */
type Start = Parameters<typeof learner.api.zav.startRun.mutate>[0];

/**
 * Asks as the app does, in three steps: start the run, read its stream, then fetch the session.
 * What comes back is the stored reply, not what was streamed.
 */
async function ask(text: string, input: Partial<Start> = {}) {
  const { api, headers } = learner;
  // The input is spread last, so a caller can replace the general context or add a sessionId. A
  // fresh clientRequestId makes two equal questions two requests.
  const question = { context: { type: "general" as const }, clientRequestId: randomUUID(), text, ...input };
  const { sessionId, runId } = await api.zav.startRun.mutate(question);
  // The body is read to its end and dropped. Without that wait the session could be fetched before
  // the reply is complete.
  await (
    await fetch(`${localServer.baseURL}/api/zav/runs/${runId}/stream`, { method: "POST", headers })
  ).text();
  const reply = (await api.chatSessions.get.query({ id: sessionId }))?.messages.at(-1);
  const parts = reply?.parts ?? [];
  // Text parts are joined by line breaks. Tool parts are told by their prefix: "tool-searchWeb"
  // goes whole into calls and as "searchWeb" into tools, in the order of the reply.
  return {
    sessionId,
    messageId: reply?.id ?? "",
    text: parts.flatMap((part) => (part.type === "text" ? part.text : [])).join("\n"),
    calls: parts.filter(({ type }) => type.startsWith("tool-")),
    tools: parts.flatMap(({ type }) => (type.startsWith("tool-") ? type.slice("tool-".length) : [])),
  };
}

const islandBus = "reference:episode:epi_5b0c7a521e0f4c399b516f0d2a7e4c11";
const excerpt = "In the evening the clouds break up, and the sea turns gold.";
/**
 * Fills the placeholders of the starters by name. A placeholder without an entry here would put
 * the word "undefined" into the question.
 */
const values = { text: excerpt, title: "Harbour Log", level: "B1", topic: "travel", minutes: "15" };
/**
 * Where the learner is when a starter is sent, chosen by the beginning of its key. Keys that fit
 * no row, such as "recent" or "generalPlan", are asked without a position.
 */
const places: [RegExp, Partial<Start>][] = [
  [/^(selection|sentence)/, { position: { sourceRef: islandBus, excerpt } }],
  [/^episode/, { position: { sourceRef: islandBus, currentTime: 12 } }],
  [/^document/, { position: { sourceRef: "reference:document:doc_s16n2", sectionIndex: 1 } }],
];

// One fragment has to fit the replies to both the Chinese and the English starter, so it comes
// from the material or the notes. Where the reply is worded in the language of the question, a
// pattern names both wordings.
test.each([
  ["selectionMeaning", "海面变成一片金色"],
  ["selectionExamples", "**break up**"],
  ["selectionUsage", "**break up**"],
  ["selectionPractice", "the ____ turns gold"],
  ["sentenceStructure", "break up: 散开"],
  ["sentenceRewrite", `> ${excerpt}`],
  ["sentencePractice", "the … turns …"],
  ["savedMeaning", "只有一辆公交车"],
  ["savedStructure", "现在完成时"],
  ["savedRewrite", "bus →"],
  ["savedPractice", "bus on the …"],
  ["documentSummary", "/library/documents/doc_s16n2"],
  ["documentExpressions", "**put off**"],
  ["documentQuestion", "Then I got a ____"],
  ["documentRetell", "toothache → website"],
  ["episodeMeaning", "第一站是渡轮码头"],
  ["episodeExpressions", "**pick up**"],
  ["episodeQuestion", "____"],
  ["episodeShadow", "**ferry**. /"],
  ["noTextPlan", "The Island with One Bus"],
  ["noTextVocabulary", /三种|three kinds/],
  ["noTextPractice", "for breakfast today?"],
  ["noTextHelp", /拆解结构|break down its structure/],
  ["recent", "Harbour Log"],
  ["level", "____"],
  ["interest", "for breakfast today?"],
  ["duration", /8 (分钟|minutes)/],
  ["findMaterial", "](/library/"],
  ["generalPractice", "for breakfast today?"],
  ["generalPolish", /写给谁看|who will read it/],
  ["generalExplain", /所在的句子|the sentence that it stands in/],
  ["generalPlan", "The Island with One Bus"],
] as const)("the starter “%s” gets its answer in both languages", async (key, expected) => {
  const [, place = {}] = places.find(([keys]) => keys.test(key)) ?? [];
  // Spread after the place in the call below, this replaces the general context that ask sets.
  const context = key.startsWith("saved") ? { context: { type: "sentence" as const, id: sentenceId } } : {};
  for (const { zav } of [chinese, english]) {
    // "{{minutes}}" becomes "15", for example. The cast only satisfies the type checker: name can
    // be whichever key of values the starter uses.
    const question = zav.suggestions[key].replace(/\{\{(\w+)\}\}/g, (_, name) => values[name as "text"]);
    const { text } = await ask(question, { ...place, ...context });
    expect(text).toEqual(
      typeof expected === "string" ? expect.stringContaining(expected) : expect.stringMatching(expected),
    );
  }
});

// Question, the tools that it has to call, and a piece of the reply. The last row holds "emails"
// inside the quotation, which must not send it to the mail service, hence its empty list.
test.each([
  ["“harbour” 是什么意思？", ["lookupDictionary"], "港口"],
  ["保存 “harbour, ferry”", ["saveVocabulary"], "2"],
  ["Save “The lighthouse keeper sings.”", ["saveSentence"], "notebook"],
  ["我的生词", ["searchLearningRecords"], "lighthouse"],
  ["复习", ["getReviewQueue"], "记得"],
  ["I forgot harbour", ["submitReviewResult"], "Noted"],
  ["我的学习统计", ["getLearningOverview", "getLearningProgress"], "分钟"],
  ["我们之前聊过 “lighthouse” 吗？", ["searchPastConversations"], "lighthouse"],
  ["联网查一下 harbour", ["searchWeb", "fetchWeb"], "https://example.com/"],
  ["Explain “I could write emails.” in this context.", [], "> I could write emails."],
])("“%s” is answered with the learner's records", async (question, tools, expected) => {
  const reply = await ask(question);
  // Compares the whole list: an additional call, a missing one or another order fails.
  expect(reply.tools).toEqual(tools);
  expect(reply.text).toContain(expected);
});

test("a passage is found in the material that the conversation references", async () => {
  // The reference wants the bare id, which is the third piece of "reference:episode:epi_…".
  const initialReferences = [{ type: "episode" as const, id: islandBus.split(":")[2] ?? "" }];
  const { text } = await ask("查找 “bakery”", { initialReferences });
  expect(text).toContain("There is no bakery here");
  expect(text).toContain("/library/episode/");
});

test("an answer to an exercise is judged, another question is not", async () => {
  const { sessionId, text } = await ask("出一道练习");
  expect(text).toContain("____");
  // The reply shows a gap instead of the word, so the test takes the solution from the metadata of
  // the stored message.
  const messages = localServer.world.conversations.sessions.find(({ id }) => id === sessionId)?.messages;
  const word = String(messages?.at(-1)?.metadata?.expects);
  expect((await ask(word, { sessionId })).text).toContain(`Yes, **${word}**`);
  // A new exercise is needed before the next answer, because an answer is judged against the last
  // reply alone.
  await ask("出一道练习", { sessionId });
  expect((await ask("blorp", { sessionId })).text).toContain("Not quite");
  // The question that follows is neither the solution nor one or two words in Latin letters, so it
  // must be answered as a question although an exercise is open.
  await ask("出一道练习", { sessionId });
  expect((await ask("我的学习统计", { sessionId })).tools).toContain("getLearningOverview");
});

test("a tool that is switched off or not connected is not called, and the reply says so", async () => {
  await learner.api.clientSettings.patch.mutate({ patch: { zavTools: { searchWeb: false } } });
  expect(await ask("联网查一下 harbour")).toMatchObject({ tools: [], text: expect.stringContaining("关闭") });
  expect(await ask("Search my mail")).toMatchObject({ tools: [], text: expect.stringContaining("connect") });
});

test("the buttons of a service's card lead on, by the sentences that they send", async () => {
  // The account id begins with the name of the service, and by that beginning a "read" sentence
  // finds its tool: "google_drive_account" leads to readGoogleDrive.
  const link = (service: string) => ({
    id: service,
    accountId: `${service}_account`,
    displayName: "",
    expired: false,
  });
  localServer.world.connections.accounts.usr_learner = {
    mcp: {},
    notionPageId: null,
    oneNoteSectionId: null,
    notionSearches: [],
    linked: {
      notion: link("notion"),
      google_drive: link("google_drive"),
      baidu_netdisk: link("baidu_netdisk"),
    },
  };
  const outputOf = async (question: string, input: Partial<Start> = {}) =>
    (await ask(question, input)).calls[0]?.output;
  const file = "账号 google_drive_account，ID file_1";
  const read = await outputOf(`请读取 Google Drive 文件：Harbour log，${file}。`);
  expect(read).toMatchObject({ text: expect.stringMatching(/^1\. /), nextRead: { offset: 1500 } });
  // The rest of a long file is asked for by handing nextRead back as the continuation, here from
  // offset 1500.
  const { nextRead: continuation } = read as { nextRead: object };
  const json = JSON.stringify({ accountId: "google_drive_account", fileId: "file_1", continuation });
  expect(await outputOf(`Continue readGoogleDrive with ${json}.`)).toMatchObject({ revision: "1" });
  expect(
    await outputOf("请浏览百度网盘目录 /Voice notes，账号 baidu_netdisk_account，第 2 页。"),
  ).toMatchObject({
    dir: "/Voice notes",
    page: 2,
    files: expect.arrayContaining([expect.objectContaining({ serverFilename: "Note 021.mp3" })]),
  });
  const { sessionId, messageId, calls } = await ask("在 Notion 里找找");
  // The card is looked up by message and call within the conversation, so the next question has to
  // go to the same session.
  const notionAction = { messageId, toolCallId: String(calls[0]?.toolCallId), action: "more" as const };
  expect(await outputOf("继续搜索 Notion 页面。", { sessionId, notionAction })).toMatchObject({
    pages: [{ title: "Recipes" }, {}, {}],
  });
});
