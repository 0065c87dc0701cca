/*
 * Supplies the handbook's lesson on verb forms as data: a Chinese and an English version of three
 * sections on tenses, aspect, and conditionals with modal verbs. The grammar screen picks one
 * version by the interface language and shows it unchanged.
 */
import type { GrammarTopic } from "./grammar-topic";

export const grammarVerbTenses: GrammarTopic = {
  slug: "verb-tenses",
  title: "动词时态",
  englishTitle: "Verb Tenses",
  japaneseTitle: "動詞の時制",
  germanTitle: "Zeitformen",
  koreanTitle: "동사 시제",
  hindiTitle: "क्रिया के काल",
  summary: "英语动词的形式表示事情发生的时间，也表示它已经完成，还是正在进行。",
  englishSummary:
    "The form of a verb shows when something happens, and whether you see it as finished or still going on.",
  sections: [
    {
      title: "过去、现在和将来",
      body: "一般现在时说习惯和事实，主语是 he、she、it 时动词加 -s。一般过去时说过去某个时间结束的事。说将来有几种方式：will 表示临时的决定或预测，be going to 表示已有的打算，现在进行时表示安排好的事。",
    },
    {
      title: "完成体和进行体",
      body: "进行体（be + 动词 -ing）表示某个时刻正在进行的动作。完成体（have + 过去分词）把两个时间连起来：现在完成时说从过去到现在的经历、结果或持续的状态，所以不与 yesterday 这样明确的过去时间连用。",
      examples: [
        {
          english: "I have lived here for three years.",
          chinese: "三年前开始住在这里，现在还住着；说 I lived here for three years 则表示已经搬走。",
        },
      ],
    },
    {
      title: "条件句和情态动词",
      body: "真实的条件用 if 加一般现在时，主句用 will。与现在事实相反的假设用 if 加过去时，主句用 would；与过去事实相反的假设用 if 加 had 和过去分词，主句用 would have 和过去分词。can、must、should、may 等情态动词后面接动词原形，不随主语变化。",
    },
  ],
  englishSections: [
    {
      title: "Past, present and future",
      body: "The present simple tells habits and facts; with he, she and it the verb takes -s. The past simple tells what happened at a finished time. There are several ways to speak of the future: will for a decision made now or a prediction, be going to for a plan that you already have, and the present continuous for an arrangement.",
    },
    {
      title: "Perfect and continuous forms",
      body: "The continuous (be and a verb with -ing) shows an action in progress at a certain moment. The perfect (have and a past participle) links two times. The present perfect links the past to now, so it doesn’t go with a finished time such as yesterday.",
      examples: [
        "I have lived here for three years. (I still live here.)",
        "I was cooking when the phone rang.",
      ],
    },
    {
      title: "Conditionals and modal verbs",
      body: "For a real condition, use if with the present simple and will in the main clause. For something unreal now, use if with the past simple and would. For something unreal in the past, use if with had and a past participle, and would have with a past participle. Modal verbs such as can, must, should and may are followed by the base form and never change.",
    },
  ],
};
