/*
 * Supplies two lessons on building sentences, punctuation and clauses, as data for the grammar
 * handbook. Each lesson holds a Chinese and an English version of the same three sections, and the
 * screen shows one of them. The lessons stay private to the module and leave it through one array,
 * which the full list of topics spreads at its end.
 */
import type { GrammarTopic } from "./grammar-topic";

/**
 * Just the section on commas has an example; the others omit the field, which the type allows and
 * the screen treats as an empty list. The English example puts the wrong sentence in brackets
 * within the string, because an English example has no separate field for a note. The versions are
 * not word-for-word translations: the Chinese one also says that English has no 顿号, a point that
 * matters to readers who write Chinese. Keep such additions when bringing the two into line.
 */
const grammarPunctuation: GrammarTopic = {
  slug: "punctuation",
  title: "标点符号",
  englishTitle: "Punctuation",
  japaneseTitle: "句読法",
  germanTitle: "Zeichensetzung",
  koreanTitle: "문장 부호",
  hindiTitle: "विराम चिह्न",
  summary: "标点表示句子在哪里停顿、结束或转折。英语标点用半角，后面空一格。",
  englishSummary:
    "Punctuation shows where a sentence pauses, turns or ends. Put a space after a mark, not before it.",
  sections: [
    {
      title: "句末标点",
      body: "陈述句用句点 . 结尾，直接问句用问号，感叹号少用为好。间接问句是陈述句，不用问号，如 I wonder where she is.",
    },
    {
      title: "逗号和分号",
      body: "逗号用来隔开并列的几项、句首的从句，以及 and、but、so 连接的两个完整句子。两个完整句子不能只用逗号连接，要加连词，或者改用分号或句点。英语没有顿号，并列的词也用逗号。",
      examples: [
        {
          english: "It was late, so we went home.",
          chinese: "两个完整句子用逗号加连词 so 连接，不能只用逗号。",
        },
      ],
    },
    {
      title: "引号和撇号",
      body: "引号标出别人的原话，英式多用单引号，美式多用双引号。撇号有两个用处：表示所属，如 Anna’s bag；表示省略的字母，如 don’t。不要用撇号构成普通的复数：two apples，不是 two apple’s。",
    },
  ],
  englishSections: [
    {
      title: "End punctuation",
      body: "End a statement with a full stop and a direct question with a question mark. Keep exclamation marks rare. An indirect question is a statement: “I wonder where she is.”",
    },
    {
      title: "Commas and semicolons",
      body: "Use commas between the items of a list, after a clause that comes first, and before and, but or so when they join two full sentences. A comma alone can’t join two full sentences: add a linking word, or use a semicolon or a full stop.",
      examples: ["It was late, so we went home. (not: It was late, we went home.)"],
    },
    {
      title: "Quotation marks and apostrophes",
      body: "Quotation marks show somebody’s exact words; British texts often use single ones, American texts double ones. An apostrophe shows possession (Anna’s bag) or missing letters (don’t). It doesn’t make a plural: two apples, not two apple’s.",
    },
  ],
};

/**
 * Some rules here lean on other lessons and should change together with them. The example
 * "Although it was raining, we went out." follows the punctuation rule of a comma after a clause
 * that comes first, and uses one linking word only, without "but". The present simple after "if"
 * for a future event matches the real condition in the lesson on verb tenses.
 */
const grammarClauses: GrammarTopic = {
  slug: "clauses",
  title: "从句",
  englishTitle: "Clauses",
  japaneseTitle: "節",
  germanTitle: "Teilsätze",
  koreanTitle: "절",
  hindiTitle: "उपवाक्य",
  summary: "分句是含有主语和动词的一组词。学会把分句连起来，就能说出更完整的想法。",
  englishSummary:
    "A clause is a group of words with a subject and a verb. Joining clauses lets you say more in one sentence.",
  sections: [
    {
      title: "主句和从句",
      body: "主句可以独立成句；从句由 because、if、when、although 等词引导，不能单独成句。because 和 so、although 和 but 在同一句里只用一个。",
      examples: [
        {
          english: "Although it was raining, we went out.",
          chinese: "虽然下雨，我们还是出去了。英语用了 although，就不再用 but。",
        },
      ],
    },
    {
      title: "定语从句",
      body: "定语从句放在名词后面，说明是哪一个。指人用 who，指事物用 which，两者都可以用 that；whose 表示所属，where 指地点。不影响辨认的补充信息用逗号隔开，这时不能用 that。",
    },
    {
      title: "名词性从句和状语从句",
      body: "名词性从句起名词的作用，如 I know that she is right；从句里的问句用陈述语序，说 I know where he lives，不说 where does he live。状语从句说明时间、原因、条件或目的。when 和 if 引导的从句说将来的事，用一般现在时：I’ll call you when I arrive.",
    },
  ],
  englishSections: [
    {
      title: "Independent and dependent clauses",
      body: "An independent clause can be a sentence by itself. A dependent clause begins with a word such as because, if, when or although and needs another clause. One linking word is enough: don’t add but after although, or so after because.",
      examples: ["Although it was raining, we went out."],
    },
    {
      title: "Relative clauses",
      body: "A relative clause follows a noun and says which one. Use who for people, which for things and that for both; whose shows possession, where a place. If the clause only adds information, put commas around it and don’t use that.",
    },
    {
      title: "Noun and adverbial clauses",
      body: "A noun clause does the work of a noun: “I know that she is right.” A question inside it has the order of a statement: “I know where he lives.” An adverbial clause tells when, why, on what condition or for what purpose. After when and if, use the present simple for the future: “I’ll call you when I arrive.”",
    },
  ],
};

/**
 * The order here is the order of the pills at the end of the row. A lesson defined above reaches
 * the screen only by being listed in this array.
 */
export const grammarSentences = [grammarPunctuation, grammarClauses];
