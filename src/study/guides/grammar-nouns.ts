/*
 * Supplies the handbook's lesson on nouns as plain data, with no logic of its own. The list of
 * topics puts it first, so it is the lesson that the grammar screen opens with. The screen finds
 * it by its slug, then reads either the Chinese title, summary and sections or the English ones,
 * and passes them on with localize={false}. A change to the wording in one language therefore has
 * to be carried over to the other by hand.
 */
import type { GrammarTopic } from "./grammar-topic";

/**
 * Both lists cover the same nine subjects in the same order, so a section added to one needs its
 * partner at the same index in the other. Examples may differ in number: regular plurals have five
 * in Chinese and three in English, where "city → cities; boy → boys" joins two of them. A Chinese
 * example pairs the English text with a note, while an English one is a bare string. Section
 * titles, and the English texts within one section, serve as React keys, so neither may repeat
 * there. The slug must differ from that of every other topic, since the lookup stops at the first
 * match.
 */
export const grammarNouns: GrammarTopic = {
  slug: "nouns",
  title: "名词",
  englishTitle: "Nouns",
  japaneseTitle: "名詞",
  germanTitle: "Substantive",
  koreanTitle: "명사",
  hindiTitle: "संज्ञाएँ",
  summary: "名词表示人、事物、地点或概念。用名词时要想清楚两件事：它能不能数，是单数还是复数。",
  englishSummary:
    "Nouns name people, things, places and ideas. With each noun, ask two questions: can you count it, and is it singular or plural?",
  sections: [
    {
      title: "什么是名词",
      body: "名词给人、动物、事物、地点、事件和抽象概念命名。它可以作主语、宾语或表语，也可以跟在介词后面。",
      examples: [
        { english: "My sister works in a hospital.", chinese: "sister 指人，hospital 指地点。" },
        { english: "Honesty matters.", chinese: "honesty（诚实）是抽象名词，这里作主语。" },
        { english: "We talked about the weather.", chinese: "weather 跟在介词 about 后面。" },
      ],
    },
    {
      title: "规则复数",
      body: "多数名词加 -s。以 -s、-ss、-sh、-ch、-x 结尾的加 -es。辅音字母加 y 结尾的，把 y 改成 i 再加 -es；元音字母加 y 结尾的直接加 -s。以 o 结尾的多数加 -s，少数加 -es。",
      examples: [
        { english: "book → books", chinese: "直接加 -s。" },
        { english: "box → boxes; watch → watches", chinese: "加 -es，词尾多读一个音节。" },
        { english: "city → cities", chinese: "辅音字母加 y：改 y 为 i，再加 -es。" },
        { english: "boy → boys", chinese: "元音字母加 y：直接加 -s。" },
        { english: "photo → photos; potato → potatoes", chinese: "以 o 结尾的词要逐个记。" },
      ],
    },
    {
      title: "不规则复数",
      body: "有些名词的复数要单独记：有的改变元音，有的加 -en，有的把 -f 或 -fe 改成 -ves。还有少数名词单数和复数同形，要看动词或前面的数词才知道是单数还是复数。",
      examples: [
        { english: "man → men; foot → feet", chinese: "改变元音。" },
        { english: "child → children", chinese: "词尾特殊。" },
        { english: "knife → knives", chinese: "-fe 改成 -ves。" },
        { english: "one sheep, two sheep", chinese: "单复数同形。" },
        {
          english: "This species is rare. These species are rare.",
          chinese: "species 单复数同形，动词随意思变化。",
        },
      ],
    },
    {
      title: "看着像复数的名词",
      body: "有些名词以 -s 结尾却当单数用，如学科名 physics 和 news。另一些只有复数形式，动词也用复数，如 trousers 和 scissors；要数它们，就用 a pair of。",
      examples: [
        { english: "The news is good.", chinese: "news 不可数，动词用单数 is。" },
        { english: "Physics is my favourite subject.", chinese: "学科名当单数用。" },
        { english: "These trousers are too long.", chinese: "trousers（裤子）总是用复数。" },
        { english: "I need a pair of scissors.", chinese: "用 a pair of 表示“一把”。" },
      ],
    },
    {
      title: "可数名词",
      body: "可数名词能一个一个地数，有单数和复数。单数可数名词不能光着用，前面要有 a、an、the、my、this 之类的限定词。",
      examples: [
        { english: "I bought an apple and two pears.", chinese: "可以用 an，也可以用数词。" },
        { english: "She is a doctor.", chinese: "不说 She is doctor。" },
      ],
    },
    {
      title: "不可数名词",
      body: "不可数名词表示不能逐个数的东西，如液体、材料和许多抽象概念。它没有复数，不与 a 或 an 连用，动词用单数。要说数量，就用 some、much、a little，或者 a piece of、a glass of 这样的说法。",
      examples: [
        {
          english: "Can you give me some advice?",
          chinese: "advice（建议）不可数，不说 an advice 或 advices。",
        },
        { english: "a piece of information", chinese: "一条信息；information 没有复数。" },
        { english: "There isn’t much water left.", chinese: "不可数名词用 much，不用 many。" },
        { english: "Two coffees, please.", chinese: "点单时可以把“两杯咖啡”说成可数。" },
      ],
    },
    {
      title: "复合名词",
      body: "两个或更多的词可以合成一个名词，写法有连写、分写和用连字符三种，以词典为准。第一个词说明是哪一种，通常用单数；复数一般加在最后一个词上。",
      examples: [
        { english: "toothbrush, bus stop, check-in", chinese: "三种写法：连写、分写、连字符。" },
        { english: "two bookshops", chinese: "book 保持单数，复数加在 shop 上。" },
        { english: "passers-by", chinese: "少数例外：复数加在中心词 passer（路人）上。" },
      ],
    },
    {
      title: "大写字母",
      body: "专有名词首字母大写，包括人名、地名、语言、国籍、星期、月份和节日。季节和普通的学科名不大写。",
      examples: [
        { english: "We start on the first Monday in March.", chinese: "星期和月份大写。" },
        { english: "She speaks French and studies history.", chinese: "语言大写，一般学科小写。" },
        { english: "I love autumn.", chinese: "季节小写。" },
      ],
    },
    {
      title: "名词所有格",
      body: "表示“谁的”，单数名词加 ’s；以 -s 结尾的复数只加一撇；不以 -s 结尾的复数加 ’s。没有生命的事物常用 of。",
      examples: [
        { english: "my brother’s room", chinese: "一个兄弟的房间。" },
        { english: "my brothers’ room", chinese: "几个兄弟共用的房间。" },
        {
          english: "the children’s toys; the end of the film",
          chinese: "children 加 ’s；film 没有生命，用 of。",
        },
      ],
    },
  ],
  englishSections: [
    {
      title: "What nouns are",
      body: "A noun names a person, an animal, a thing, a place, an event or an idea. It can be the subject or the object of a sentence, and it can follow a preposition.",
      examples: ["My sister works in a hospital.", "Honesty matters."],
    },
    {
      title: "Regular plurals",
      body: "Most nouns add -s. After -s, -ss, -sh, -ch and -x, add -es. If a noun ends in a consonant and y, change the y to i and add -es; after a vowel and y, just add -s. Most nouns that end in o add -s, a few add -es.",
      examples: [
        "book → books; watch → watches",
        "city → cities; boy → boys",
        "photo → photos; potato → potatoes",
      ],
    },
    {
      title: "Irregular plurals",
      body: "Some plurals have to be learned one by one: the vowel changes, the ending is special, or -f and -fe turn into -ves. A few nouns have one form for both singular and plural, and only the words around them show which is meant.",
      examples: ["man → men; foot → feet; child → children", "knife → knives", "one sheep, two sheep"],
    },
    {
      title: "Nouns that look plural",
      body: "News and subjects such as physics end in -s but take a singular verb. Other nouns, such as trousers and scissors, exist only in the plural and take a plural verb. To count those, use a pair of.",
      examples: ["The news is good.", "These trousers are too long.", "I need a pair of scissors."],
    },
    {
      title: "Countable nouns",
      body: "You can count these one by one, so they have a singular and a plural. A singular countable noun doesn’t stand alone: it needs a word such as a, an, the, my or this before it.",
      examples: ["I bought an apple and two pears.", "She is a doctor."],
    },
    {
      title: "Uncountable nouns",
      body: "These name things that you don’t count one by one: liquids, materials and many ideas. They have no plural, they don’t follow a or an, and they take a singular verb. For amounts, use some, much or a little, or a phrase such as a piece of.",
      examples: ["Can you give me some advice?", "There isn’t much water left."],
    },
    {
      title: "Compound nouns",
      body: "Two or more words can form one noun. Some are written as one word, some as two, some with a hyphen; a dictionary shows which. The first word says what kind and is usually singular. The plural ending normally goes on the last word.",
      examples: ["toothbrush, bus stop, check-in", "two bookshops"],
    },
    {
      title: "Capital letters",
      body: "Names begin with a capital letter: people, places, languages, nationalities, days, months and holidays. Seasons and most school subjects don’t.",
      examples: ["She speaks French and starts her history course in March."],
    },
    {
      title: "The possessive",
      body: "To show whose something is, add ’s to a singular noun. If a plural already ends in -s, add only an apostrophe; if it doesn’t, add ’s. For things, of is often better.",
      examples: ["my brother’s room; my brothers’ room", "the children’s toys; the end of the film"],
    },
  ],
};
