/*
 * Answers questions about the learner's notes, reviews, progress and past conversations, and about
 * materials, the web and connected services. Each function takes an inquiry, calls tools through
 * its toolbox and returns the text of the reply; fixed sentences go through `say`, which picks the
 * language of the question. `say` is an arrow function held in a field, so it still knows its
 * inquiry after destructuring. Nothing is remembered here between two questions: a review goes on
 * only because the next question repeats the wording that the last reply offered.
 */
import { hardWords, type Inquiry } from "./inquiry";
import { link, list, quote, type Text } from "./text-answers";

// What the learner's records, the library, the web and connected services can tell.

export async function saving(inquiry: Inquiry): Promise<Text> {
  const { subject, tools, say } = inquiry;
  if (!subject) return undefined;
  // A closing mark or more than six pieces makes it a sentence. “quay, harbour” splits into two
  // pieces and is saved as words, while “look forward to seeing you very soon” has seven and is
  // saved as a sentence.
  const isSentence = /[.!?]$/.test(subject) || subject.split(/[\s,]+/).length > 6;
  const { items } = isSentence
    ? await tools.call("saveSentence", { sentences: [{ text: subject }] })
    : await tools.call("saveVocabulary", { scope: "words", words: subject.split(/\s*[,，、]\s*/) });
  // Counts whatever the tool did not report as `notFound`, so a word that could not be looked up
  // lowers the number in the reply.
  const done = items.filter(({ status }) => status !== "notFound").length;
  return say(`${done} 条已在你的笔记本里。`, `In your notebook now: ${done}.`);
}

export async function notes({ tools, quoted, say }: Inquiry) {
  const { items, total } = await tools.call("searchLearningRecords", { query: quoted, limit: 3 });
  if (total === 0) return say("笔记本里还没有。", "There is nothing in your notebook yet.");
  return `${say("最近的笔记：", "Your latest notes:")}\n\n${list(items.map(({ text, translation }) => `${text} — ${translation ?? ""}`))}`;
}

/**
 * Serves both halves of a review: a question that says how well a word is known is rated, and any
 * other one brings up the next card.
 */
export async function review({ tools, question, say }: Inquiry) {
  const [, answer = "", word] =
    /(记得|忘了|remember(?:ed)?|forgot)\s+[“"]?([A-Za-z][\w' -]*)/i.exec(question) ?? [];
  if (word) {
    // Forgetting is looked for in both languages and gives 1; what else the pattern lets through
    // is remembering and gives 3.
    const rating = /忘|forgot/i.test(answer) ? 1 : 3;
    await tools.call("submitReviewResult", { word: word.trim(), rating });
    return say("记下了。继续复习吗？", "Noted. Shall we review another one?");
  }
  const { items } = await tools.call("getReviewQueue", {});
  const [card] = items;
  if (!card) return say("今天没有要复习的了。", "Nothing is due today.");
  // The answers suggested here must keep fitting the pattern above, or the learner's next message
  // would not be taken as a rating.
  return say(
    `还记得 **${card.text}** 吗？回答“记得 ${card.text}”或“忘了 ${card.text}”。`,
    `Do you know **${card.text}**? Answer “I remember ${card.text}” or “I forgot ${card.text}”.`,
  );
}

export async function statistics({ tools, say }: Inquiry) {
  const { period, current } = await tools.call("getLearningOverview", { range: "7d" });
  await tools.call("getLearningProgress", {});
  // Whole minutes, rounded down: 119 seconds of listening count as 1.
  const [minutes, added] = [Math.floor(period.listeningSeconds / 60), period.added.total];
  return say(
    `过去七天听了 ${minutes} 分钟，新增 ${added} 条笔记，有 ${current.due.total} 条待复习。`,
    `In seven days you listened for ${minutes} minutes and saved ${added} notes; ${current.due.total} are due.`,
  );
}

export async function materials({ tools, quoted, say }: Inquiry) {
  const { items } = await tools.call("searchMaterials", { query: quoted, limit: 2 });
  if (items.length === 0) return say("没有找到合适的材料。", "I found no such material.");
  return `${say("这两份适合你现在的水平：", "These fit your level:")}\n\n${list(items.map(({ material, level }) => `${link(material)} ${level ?? ""}`))}`;
}

export async function places({ tools, quoted, sourceRef, say }: Inquiry): Promise<Text> {
  // The quoted phrase is checked before the material, so a question without quotation marks gets
  // no text from here even when a material is open.
  if (!quoted) return undefined;
  if (!sourceRef)
    return say("先引用一份资料，我再在里面查找。", "Add a reference first, and I'll search in it.");
  const { items } = await tools.call("searchSourceText", { sourceRef, query: quoted });
  if (items.length === 0) return say(`资料里没有“${quoted}”。`, `“${quoted}” does not stand in it.`);
  return items.map(({ passage }) => `${quote(passage.text)}\n\n${link(passage.material)}`).join("\n\n");
}

export async function earlier({ tools, quoted, question, say }: Inquiry) {
  // Falls back from the quoted phrase to the rarest hard word of the question, and then to a fixed
  // word, so that the search has a query at all times.
  const query = quoted ?? hardWords(question)[0] ?? "word";
  const { items } = await tools.call("searchPastConversations", { query });
  if (items.length === 0) return say(`没有聊过“${query}”。`, `We have not talked about “${query}”.`);
  // An excerpt may run over several lines; its first one is enough and keeps the entry on one
  // line.
  return list(items.map(({ title, excerpt }) => `**${title}**: ${excerpt.split("\n")[0]}`));
}

export async function web({ tools, quoted, question }: Inquiry) {
  // Cut to 128 characters, since a whole question may stand in for the quoted phrase.
  const { results } = await tools.call("searchWeb", { query: (quoted ?? question).slice(0, 128) });
  const [first] = results;
  const { content } = await tools.call("fetchWeb", { url: first?.url ?? "" });
  return `${content}\n\n${list(results.map(({ title, url: href }) => link({ title, href })))}`;
}

export async function service({ tools, quoted = "", question, say }: Inquiry) {
  // The first name that fits wins, so a question that names both Notion and OneNote goes to
  // Notion. Google Drive takes the questions that name none of the others.
  if (/网盘|netdisk|baidu/i.test(question))
    await (quoted
      ? tools.callService("searchBaiduNetdiskFiles", { query: quoted })
      : tools.callService("listBaiduNetdiskFiles", {}));
  else if (/notion/i.test(question)) await tools.callService("searchNotionPages", { query: quoted });
  else if (/onenote/i.test(question))
    await tools.callService(
      /位置|笔记本|location|notebook/i.test(question) ? "listOneNoteLocations" : "searchOneNotePages",
      /位置|笔记本|location|notebook/i.test(question) ? {} : { query: quoted },
    );
  else if (/邮件|邮箱|mail/i.test(question)) await tools.callService("searchGmail", { query: quoted });
  else await tools.callService("searchGoogleDrive", { query: quoted });
  // The results are not put into words; the text only points to the card.
  return say("找到了这些，可以在卡片上继续。", "This is what I found; the card leads on.");
}

export async function plan({ tools, quoted, question, say }: Inquiry) {
  // The first number in the question is taken as minutes, else 10. “Plan 25 minutes” gives 25, and
  // its half is rounded up to 13.
  const minutes = Number(/\d+/.exec(question)?.[0] ?? 10);
  // One item is enough, because only the count of due notes is read.
  const { dueCount = 0 } = await tools.call("getReviewQueue", { limit: 1 });
  // A quoted title spares the second call. With neither a title nor any progress, the step below
  // suggests new material.
  const recent = quoted ?? (await tools.call("getLearningProgress", { limit: 1 })).items[0]?.material.title;
  const half = Math.ceil(minutes / 2);
  const steps = [
    say(`2 分钟：复习到期的笔记（${dueCount} 条）。`, `2 minutes: review what is due (${dueCount}).`),
    recent
      ? say(
          `${half} 分钟：继续《${recent}》，听一段，跟读一段。`,
          `${half} minutes: go on with “${recent}”: listen, then shadow a part.`,
        )
      : say(`${half} 分钟：听一段新材料。`, `${half} minutes: listen to something new.`),
    say("剩下的时间：用三句英语说说你听到了什么。", "The rest: say in three sentences what you heard."),
  ];
  return list(steps);
}
