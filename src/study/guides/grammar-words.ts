/*
 * Supplies the handbook's lessons on pronouns, adjectives, adverbs, prepositions and determiners.
 * They are data of one shape: a slug to select by, titles and summaries, and three sections
 * written once in Chinese and once in English. The grammar screen shows one language at a time, so
 * a correction made in one version does not reach the other by itself. The lessons leave the
 * module together in one array, which the list of topics spreads between verb tenses and
 * punctuation.
 */
import type { GrammarTopic } from "./grammar-topic";

const grammarPronouns: GrammarTopic = {
  slug: "pronouns",
  title: "代词",
  englishTitle: "Pronouns",
  japaneseTitle: "代名詞",
  germanTitle: "Pronomen",
  koreanTitle: "대명사",
  hindiTitle: "सर्वनाम",
  summary: "代词代替前面说过的名词，避免重复。它的形式取决于在句中的作用。",
  englishSummary:
    "Pronouns stand in for nouns, so that you don’t repeat them. Their form depends on their job in the sentence.",
  sections: [
    {
      title: "人称代词",
      body: "作主语用 I、you、he、she、it、we、they，作宾语或放在介词后面用 me、you、him、her、it、us、them。英语句子一般不能省略主语，说天气和时间时也要有 it。",
      examples: [
        { english: "She called me, but I didn’t hear her.", chinese: "主语用 she 和 I，宾语用 me 和 her。" },
      ],
    },
    {
      title: "物主代词和反身代词",
      body: "my、your、his、her、its、our、their 放在名词前面；mine、yours、his、hers、ours、theirs 单独使用，后面不再跟名词。动作回到主语自己身上时用反身代词，如 myself 和 themselves。注意 its（它的）没有撇号，it’s 是 it is 或 it has 的缩写。",
    },
    {
      title: "指代要清楚",
      body: "代词要让人一看就知道指谁。Tom told Ben that he was late 里，he 可能是 Tom，也可能是 Ben，这时应当重复名字或改写句子。不知道一个人的性别，或者没有必要说明时，可以用 they 指一个人。",
    },
  ],
  englishSections: [
    {
      title: "Personal pronouns",
      body: "Use I, you, he, she, it, we and they as the subject, and me, you, him, her, it, us and them as the object or after a preposition. An English sentence normally needs a subject, so we say it even for the weather and the time.",
      examples: ["She called me, but I didn’t hear her."],
    },
    {
      title: "Possessive and reflexive pronouns",
      body: "My, your, his, her, its, our and their go before a noun. Mine, yours, his, hers, ours and theirs stand alone. When the action comes back to the subject, use a reflexive pronoun such as myself or themselves. Its (belonging to it) has no apostrophe; it’s means it is or it has.",
    },
    {
      title: "Clear reference",
      body: "A pronoun must point to one person or thing only. In “Tom told Ben that he was late”, he could be either of them: repeat the name or say it another way. You can use they for one person whose gender you don’t know or don’t need to mention.",
    },
  ],
};

/**
 * The example turns on "smell" being a linking verb, which takes the adjective "good" and not the
 * adverb "well". The Chinese version says so in its note; the English one shows the wrong form in
 * brackets. The order of several adjectives is illustrated by "a beautiful old Italian car":
 * opinion, then age, then origin, with the unused kinds skipped. If that list of kinds is changed,
 * check that the phrase still follows it in both languages.
 */
const grammarAdjectives: GrammarTopic = {
  slug: "adjectives",
  title: "形容词",
  englishTitle: "Adjectives",
  japaneseTitle: "形容詞",
  germanTitle: "Adjektive",
  koreanTitle: "형용사",
  hindiTitle: "विशेषण",
  summary: "形容词说明人或事物是什么样的。英语的形容词没有复数形式。",
  englishSummary: "Adjectives say what people and things are like. They have no plural form.",
  sections: [
    {
      title: "形容词的位置",
      body: "形容词放在名词前面，或者放在 be、look、feel、seem、become 等系动词后面。something、anyone 这类词的形容词要放在后面，如 something new。",
      examples: [
        {
          english: "The soup smells good.",
          chinese: "smell（闻起来）是系动词，后面用形容词 good，不用 well。",
        },
      ],
    },
    {
      title: "比较级和最高级",
      body: "单音节形容词一般加 -er 和 -est，如 older、oldest；以 -y 结尾的双音节词把 y 改成 i，如 easier、easiest。其他较长的词前面加 more 和 most。good、bad、far 不规则：better、worse、further。两者相比用 than，最高级前面通常有 the。",
    },
    {
      title: "几个形容词的顺序",
      body: "几个形容词一起用时，通常按这个顺序：看法、大小、新旧、形状、颜色、来源、材料，然后是名词，如 a beautiful old Italian car。一般两三个就够了。",
    },
  ],
  englishSections: [
    {
      title: "Position",
      body: "An adjective goes before its noun, or after a linking verb such as be, look, feel, seem or become. With words like something and anyone it comes after: something new.",
      examples: ["The soup smells good. (not: smells well)"],
    },
    {
      title: "Comparatives and superlatives",
      body: "Short adjectives usually add -er and -est: older, oldest. Two-syllable adjectives in -y change it to i: easier, easiest. Most longer ones take more and most. Good, bad and far are irregular: better, worse, further. Compare with than, and put the before a superlative.",
    },
    {
      title: "The order of several adjectives",
      body: "Several adjectives usually come in this order: opinion, size, age, shape, colour, origin, material, and then the noun, as in “a beautiful old Italian car”. Two or three are normally enough.",
    },
  ],
};

const grammarAdverbs: GrammarTopic = {
  slug: "adverbs",
  title: "副词",
  englishTitle: "Adverbs",
  japaneseTitle: "副詞",
  germanTitle: "Adverbien",
  koreanTitle: "부사",
  hindiTitle: "क्रिया-विशेषण",
  summary: "副词说明动作怎样、何时、多久发生一次，也可以修饰形容词、其他副词或整个句子。",
  englishSummary:
    "Adverbs say how, when and how often something happens. They can also describe an adjective, another adverb or a whole sentence.",
  sections: [
    {
      title: "方式、频率和程度",
      body: "方式副词多由形容词加 -ly 构成，如 quick → quickly；good 的副词是 well，fast 和 hard 形式不变。频率副词有 always、often、sometimes、never 等。程度副词有 very、quite、too 等，放在所修饰的词前面；enough 放在形容词后面。",
      examples: [
        {
          english: "He works hard.",
          chinese: "他工作努力；He hardly works 是“他几乎不工作”，意思完全不同。",
        },
      ],
    },
    {
      title: "副词的位置",
      body: "方式副词通常放在动词或宾语后面，不要插在动词和宾语中间：说 She speaks English well，不说 She speaks well English。频率副词放在实义动词前面、be 动词后面，如 I often walk 和 I am often late。",
    },
    {
      title: "修饰整句的副词",
      body: "fortunately、actually、of course 等词表达说话人对整句话的态度，常放在句首，后面加逗号。注意 actually 是“其实”，不是“目前”。",
    },
  ],
  englishSections: [
    {
      title: "Manner, frequency and degree",
      body: "Adverbs of manner are mostly made from an adjective and -ly: quick, quickly. The adverb of good is well; fast and hard don’t change. Always, often, sometimes and never tell how often. Very, quite and too go before the word that they strengthen or weaken, but enough follows an adjective.",
      examples: ["He works hard. (He hardly works means that he does almost nothing.)"],
    },
    {
      title: "Position",
      body: "Adverbs of manner usually follow the verb or its object; don’t put them between the two. Say “She speaks English well”, not “She speaks well English”. Adverbs of frequency go before the main verb but after be: “I often walk”, “I am often late”.",
    },
    {
      title: "Sentence adverbs",
      body: "Words such as fortunately, actually and of course show what the speaker thinks of the whole sentence. They often come first, with a comma after them. Actually means in fact, not at the moment.",
    },
  ],
};

/**
 * The examples differ on purpose of their rules: the Chinese sentence shows "at" with an hour and
 * "on" with a day and leaves "in" to its note, with "in May", whereas the English sentence has no
 * note and shows "in" through "in room 12". The -ing form after a preposition is stated in the
 * summary and again in the last section, so a change to one calls for a look at the other.
 */
const grammarPrepositions: GrammarTopic = {
  slug: "prepositions",
  title: "介词",
  englishTitle: "Prepositions",
  japaneseTitle: "前置詞",
  germanTitle: "Präpositionen",
  koreanTitle: "전치사",
  hindiTitle: "पूर्वसर्ग",
  summary: "介词放在名词、代词或动词 -ing 形式前面，说明时间、地点、方向和关系。许多搭配要整体记忆。",
  englishSummary:
    "Prepositions stand before a noun, a pronoun or an -ing form and show time, place, direction and other links. Many are best learned together with their partner word.",
  sections: [
    {
      title: "时间和地点",
      body: "时间：钟点用 at，日子用 on，月份、年份和较长的时间用 in。地点：一个点用 at，表面上用 on，空间里面用 in。",
      examples: [
        {
          english: "The class starts at nine on Monday.",
          chinese: "钟点前用 at，星期前用 on；in May 则是“在五月”。",
        },
      ],
    },
    {
      title: "方向和关系",
      body: "to 表示去向，into 表示进入，from 表示来源，through 表示从中穿过。介词也表示其他关系：with 指同伴或工具，by 指动作的执行者或方式，about 指话题。home 前面不用 to：说 go home。",
    },
    {
      title: "固定搭配",
      body: "许多动词、形容词和名词有自己的介词，如 listen to、depend on、good at、interested in、a reason for。这些搭配不能从中文逐字翻译，最好连同介词一起记。介词后面的动词用 -ing 形式，如 good at cooking。",
    },
  ],
  englishSections: [
    {
      title: "Time and place",
      body: "For time, use at with hours, on with days, and in with months, years and longer periods. For place, use at for a point, on for a surface and in for a space around something.",
      examples: ["The class starts at nine on Monday, in room 12."],
    },
    {
      title: "Direction and relationships",
      body: "To shows where you are going, into that you enter, from where you started, and through that you pass from one side to the other. Prepositions show other links too: with a friend or a tool, by a person or a means, about a topic. Home needs no to: go home.",
    },
    {
      title: "Fixed combinations",
      body: "Many verbs, adjectives and nouns have a preposition of their own: listen to, depend on, good at, interested in, a reason for. Learn them as one piece. A verb after a preposition takes -ing: good at cooking.",
    },
  ],
};

/**
 * The choice between "a" and "an" goes by sound: "hour" begins with a vowel sound and takes "an",
 * while "university" begins with a consonant sound and takes "a", whatever the first letter. The
 * example uses the same noun twice, since the step from "a dog" to "the dog" is the point. What is
 * said of "much", "many" and "a little" relies on the split between countable and uncountable in
 * the lesson on nouns, and the two should agree.
 */
const grammarDeterminers: GrammarTopic = {
  slug: "determiners",
  title: "限定词",
  englishTitle: "Determiners",
  japaneseTitle: "限定詞",
  germanTitle: "Determinative",
  koreanTitle: "한정사",
  hindiTitle: "निर्धारक शब्द",
  summary: "限定词放在名词前面，说明指的是哪一个、多少，或者属于谁。",
  englishSummary: "Determiners stand before a noun and show which one, how many or whose.",
  sections: [
    {
      title: "冠词",
      body: "第一次提到一个可数的人或事物用 a；发音以元音开头的词前面用 an，看读音而不看字母，如 an hour、a university。双方都知道指哪一个时用 the。泛指复数名词或不可数名词时不用冠词，如 I like music。",
      examples: [
        {
          english: "I saw a dog. The dog was asleep.",
          chinese: "第一次提到用 a，再次提到用 the。",
        },
      ],
    },
    {
      title: "指示词和数量词",
      body: "this 和 these 指近处，that 和 those 指远处；this、that 接单数，these、those 接复数。many 和 a few 用于可数名词，much 和 a little 用于不可数名词，some、any 和 a lot of 两种都行。a few 是“有几个”，few 是“没几个”。",
    },
    {
      title: "个别与全体",
      body: "each 和 every 后面接单数名词和单数动词：each 强调逐个，every 强调全体。both、either、neither 说的是两个，all 说的是三个或更多，也可以接不可数名词。",
    },
  ],
  englishSections: [
    {
      title: "Articles",
      body: "Use a when you first mention a person or thing that can be counted, and an before a vowel sound. The sound decides, not the letter: an hour, a university. Use the when both of you know which one. Use no article for plural or uncountable nouns in general: I like music.",
      examples: ["I saw a dog. The dog was asleep."],
    },
    {
      title: "Demonstratives and quantifiers",
      body: "This and these point to what is near, that and those to what is further away. Many and a few go with countable nouns, much and a little with uncountable ones; some, any and a lot of go with both. A few means some, few means not many.",
    },
    {
      title: "Distributives",
      body: "Each and every take a singular noun and a singular verb. Each looks at the members one by one, every at the whole group. Both, either and neither speak of two; all speaks of more than two, or of something uncountable.",
    },
  ],
};

/**
 * This sets the order of these five pills. The constants are not exported one by one, so a new
 * lesson has to be added here to be shown, with a slug that no other topic uses.
 */
export const grammarWords = [
  grammarPronouns,
  grammarAdjectives,
  grammarAdverbs,
  grammarPrepositions,
  grammarDeterminers,
];
