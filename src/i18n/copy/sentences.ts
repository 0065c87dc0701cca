import type { CopyTable } from "../copy-table";

/** Translation and analysis of a whole sentence. */
export const sentencesCopy: CopyTable = {
  关闭翻译: {
    en: "Close translation",
    ja: "翻訳を閉じる",
    ko: "번역 닫기",
    de: "Übersetzung schließen",
    hi: "अनुवाद बंद करें",
  },
  "上下文释义加载失败，重试": {
    en: "Could not load the context meaning. Retry",
    ja: "文中での意味を読み込めませんでした。再試行",
    ko: "문맥 속 뜻을 불러오지 못했어요. 다시 시도",
    de: "Bedeutung im Kontext nicht geladen. Erneut versuchen",
    hi: "संदर्भ में अर्थ लोड नहीं हुआ। फिर कोशिश करें",
  },
  "正在读取已有解析…": {
    en: "Looking for an existing analysis…",
    ja: "保存済みの解説を確認しています…",
    ko: "저장된 해설을 확인하는 중…",
    de: "Vorhandene Erklärung wird gesucht…",
    hi: "मौजूदा व्याख्या देखी जा रही है…",
  },
  "已有解析加载失败，轻点重试": {
    en: "Could not load the existing analysis. Tap to retry",
    ja: "保存済みの解説を読み込めませんでした。タップして再試行",
    ko: "저장된 해설을 불러오지 못했어요. 탭하여 다시 시도",
    de: "Vorhandene Erklärung nicht geladen. Zum Wiederholen tippen",
    hi: "मौजूदा व्याख्या लोड नहीं हुई। फिर कोशिश करने के लिए टैप करें",
  },
  生成翻译与解析: {
    en: "Translate and explain",
    ja: "翻訳と解説を生成",
    ko: "번역과 해설 만들기",
    de: "Übersetzen und erklären",
    hi: "अनुवाद और व्याख्या बनाएँ",
  },
  "正在生成…": {
    en: "Creating…",
    ja: "生成中…",
    ko: "만드는 중…",
    de: "Wird erstellt…",
    hi: "बनाया जा रहा है…",
  },
  "生成失败，请重试": {
    en: "That didn't work. Try again",
    ja: "生成できませんでした。もう一度お試しください",
    ko: "만들지 못했어요. 다시 시도해 주세요",
    de: "Das hat nicht geklappt. Versuche es erneut",
    hi: "बनाया नहीं जा सका। फिर कोशिश करें",
  },
};
