import type { CopyTable } from "../copy-table";

/** Copy of the controls for what the subtitles mark and how they look. */
export const subtitlesCopy: CopyTable = {
  // Learning marks
  字幕学习标记: {
    en: "Learning marks in subtitles",
    ja: "字幕の学習マーク",
    ko: "자막 학습 표시",
    de: "Lernmarkierungen in Untertiteln",
    hi: "सबटाइटल में सीखने के निशान",
  },
  学习中的单词: {
    en: "Words you're learning",
    ja: "学習中の単語",
    ko: "학습 중인 단어",
    de: "Wörter, die du lernst",
    hi: "शब्द जो आप सीख रहे हैं",
  },
  学习中的短语: {
    en: "Phrases you're learning",
    ja: "学習中のフレーズ",
    ko: "학습 중인 구문",
    de: "Ausdrücke, die du lernst",
    hi: "वाक्यांश जो आप सीख रहे हैं",
  },
  当前词书候选: {
    en: "New words from your wordbook",
    ja: "今の単語帳の新しい単語",
    ko: "현재 단어장의 새 단어",
    de: "Neue Wörter aus deiner Vokabelliste",
    hi: "आपकी शब्द सूची के नए शब्द",
  },
  识别短语候选: {
    en: "Phrases found in this episode",
    ja: "このエピソードで見つかったフレーズ",
    ko: "이 에피소드에서 찾은 구문",
    de: "In dieser Folge gefundene Ausdrücke",
    hi: "इस एपिसोड में मिले वाक्यांश",
  },
  已保存句子: {
    en: "Saved sentences",
    ja: "保存した文",
    ko: "저장한 문장",
    de: "Gespeicherte Sätze",
    hi: "सहेजे हुए वाक्य",
  },
  "材料标识缺失。": {
    en: "No episode was selected.",
    ja: "エピソードが指定されていません。",
    ko: "에피소드가 지정되지 않았어요.",
    de: "Es wurde keine Folge angegeben.",
    hi: "कोई एपिसोड नहीं चुना गया।",
  },

  // Format
  字幕字号: {
    en: "Subtitle size",
    ja: "字幕の文字サイズ",
    ko: "자막 글자 크기",
    de: "Schriftgröße der Untertitel",
    hi: "सबटाइटल का आकार",
  },
  减小字幕字号: {
    en: "Make subtitles smaller",
    ja: "字幕の文字を小さくする",
    ko: "자막 글자 작게",
    de: "Untertitel verkleinern",
    hi: "सबटाइटल छोटे करें",
  },
  增大字幕字号: {
    en: "Make subtitles larger",
    ja: "字幕の文字を大きくする",
    ko: "자막 글자 크게",
    de: "Untertitel vergrößern",
    hi: "सबटाइटल बड़े करें",
  },
  字幕行距: {
    en: "Line spacing",
    ja: "字幕の行間",
    ko: "자막 줄 간격",
    de: "Zeilenabstand",
    hi: "पंक्तियों की दूरी",
  },
  减小字幕行距: {
    en: "Reduce line spacing",
    ja: "字幕の行間を狭くする",
    ko: "자막 줄 간격 줄이기",
    de: "Zeilenabstand verringern",
    hi: "पंक्तियों की दूरी घटाएँ",
  },
  增大字幕行距: {
    en: "Increase line spacing",
    ja: "字幕の行間を広くする",
    ko: "자막 줄 간격 늘리기",
    de: "Zeilenabstand vergrößern",
    hi: "पंक्तियों की दूरी बढ़ाएँ",
  },
  字幕字体: {
    en: "Subtitle font",
    ja: "字幕のフォント",
    ko: "자막 글꼴",
    de: "Schriftart der Untertitel",
    hi: "सबटाइटल का फ़ॉन्ट",
  },
  默认字体: { en: "Default", ja: "標準", ko: "기본", de: "Standard", hi: "डिफ़ॉल्ट" },
  译文样式: {
    en: "Translation style",
    ja: "訳文のスタイル",
    ko: "번역 스타일",
    de: "Stil der Übersetzung",
    hi: "अनुवाद की शैली",
  },
  标记译文: { en: "Marked", ja: "線付き", ko: "강조", de: "Mit Randlinie", hi: "रेखा के साथ" },
  纯文本译文: { en: "Plain text", ja: "テキストのみ", ko: "일반 텍스트", de: "Nur Text", hi: "सादा टेक्स्ट" },
};
