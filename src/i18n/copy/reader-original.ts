import type { CopyTable } from "../copy-table";

/** Books in their own layout. */
export const readerOriginalCopy: CopyTable = {
  "原书模式 · {chapter} / {chapters} · {percent}": {
    en: "Original book · {chapter} / {chapters} · {percent}",
    ja: "原書モード · {chapter} / {chapters} · {percent}",
    ko: "원서 모드 · {chapter} / {chapters} · {percent}",
    de: "Originalansicht · {chapter} / {chapters} · {percent}",
    hi: "मूल किताब · {chapter} / {chapters} · {percent}",
  },
  "正在保存阅读位置…": {
    en: "Saving your place…",
    ja: "読書位置を保存しています…",
    ko: "읽은 위치를 저장하는 중…",
    de: "Leseposition wird gespeichert…",
    hi: "पढ़ने की प्रगति सहेजी जा रही है…",
  },
  "这本书太大，无法按原书版式显示。": {
    en: "This book is too large to be shown in its own layout.",
    ja: "本が大きすぎるため、原書モードでは表示できません。",
    ko: "책이 너무 커서 원서 모드로 표시할 수 없어요.",
    de: "Dieses Buch ist zu groß für die Originalansicht.",
    hi: "यह किताब इतनी बड़ी है कि इसे मूल रूप में नहीं दिखाया जा सकता।",
  },
  "选中的文字里没有英文单词。": {
    en: "There is no English word in the selected text.",
    ja: "選択したテキストに英単語がありません。",
    ko: "선택한 텍스트에 영어 단어가 없어요.",
    de: "Im ausgewählten Text steht kein englisches Wort.",
    hi: "चुने हुए टेक्स्ट में कोई अंग्रेज़ी शब्द नहीं है।",
  },
  选中文字: {
    en: "Selected text",
    ja: "選択したテキスト",
    ko: "선택한 텍스트",
    de: "Ausgewählter Text",
    hi: "चुना हुआ टेक्स्ट",
  },
};
