import type { CopyTable } from "../copy-table";

/** Books in their own layout. */
export const readerOriginalCopy: CopyTable = {
  "章节 {number}": {
    en: "Chapter {number}",
    ja: "第 {number} 章",
    ko: "{number}장",
    de: "Kapitel {number}",
    hi: "अध्याय {number}",
  },
  "原书模式 · {chapter} / {chapters} · {percent}%": {
    en: "Original book · {chapter} / {chapters} · {percent}%",
    ja: "原書モード · {chapter} / {chapters} · {percent}%",
    ko: "원서 모드 · {chapter} / {chapters} · {percent}%",
    de: "Originalansicht · {chapter} / {chapters} · {percent} %",
    hi: "मूल किताब · {chapter} / {chapters} · {percent}%",
  },
  "正在保存阅读位置…": {
    en: "Saving your place…",
    ja: "読書位置を保存しています…",
    ko: "읽은 위치를 저장하는 중…",
    de: "Leseposition wird gespeichert…",
    hi: "पढ़ने की प्रगति सहेजी जा रही है…",
  },
  "服务器没有及时回应。": {
    en: "Reading position sync timed out",
    ja: "サーバーから応答がありませんでした。",
    ko: "서버가 제때 응답하지 않았어요.",
    de: "Der Server hat nicht rechtzeitig geantwortet.",
    hi: "सर्वर ने समय पर जवाब नहीं दिया।",
  },
  "下载的书籍已损坏，请删除后重新下载。": {
    en: "The downloaded book is damaged. Remove it and download it again.",
    ja: "ダウンロードした本が壊れています。削除してもう一度ダウンロードしてください。",
    ko: "다운로드한 책이 손상되었어요. 삭제하고 다시 다운로드해 주세요.",
    de: "Das heruntergeladene Buch ist beschädigt. Lösche es und lade es noch einmal herunter.",
    hi: "डाउनलोड की गई किताब की फ़ाइल खराब है। उसे हटाकर फिर से डाउनलोड करें।",
  },
  选中文字: {
    en: "Selected text",
    ja: "選択したテキスト",
    ko: "선택한 텍스트",
    de: "Ausgewählter Text",
    hi: "चुना हुआ टेक्स्ट",
  },
};
