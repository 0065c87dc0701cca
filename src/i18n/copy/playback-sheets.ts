import type { CopyTable } from "../copy-table";

/** Copy of the player's sheets: the texts around an episode, and what its subtitles look like. */
export const playbackSheetsCopy: CopyTable = {
  // The player's menu
  笔记: { en: "Notes", ja: "ノート", ko: "노트", de: "Notizen", hi: "नोट" },
  简介: { en: "About", ja: "概要", ko: "소개", de: "Über die Folge", hi: "परिचय" },
  "AI 摘要": { en: "AI summary", ja: "AI 要約", ko: "AI 요약", de: "KI-Zusammenfassung", hi: "AI सारांश" },
  显示译文: {
    en: "Show translation",
    ja: "翻訳を表示",
    ko: "번역 표시",
    de: "Übersetzung anzeigen",
    hi: "अनुवाद दिखाएँ",
  },
  隐藏译文: {
    en: "Hide translation",
    ja: "翻訳を隠す",
    ko: "번역 숨기기",
    de: "Übersetzung ausblenden",
    hi: "अनुवाद छिपाएँ",
  },
  专注模式: { en: "Focus mode", ja: "集中モード", ko: "집중 모드", de: "Fokusmodus", hi: "फ़ोकस मोड" },
  分享字幕: {
    en: "Share subtitles",
    ja: "字幕を共有",
    ko: "자막 공유",
    de: "Untertitel teilen",
    hi: "सबटाइटल शेयर करें",
  },
  "无法分享字幕。": {
    en: "Could not share the subtitles.",
    ja: "字幕を共有できませんでした。",
    ko: "자막을 공유하지 못했어요.",
    de: "Die Untertitel konnten nicht geteilt werden.",
    hi: "सबटाइटल शेयर नहीं हो सके।",
  },
  "字幕设置保存失败，请重试。": {
    en: "Could not save the subtitle settings. Please retry.",
    ja: "字幕の設定を保存できませんでした。もう一度お試しください。",
    ko: "자막 설정을 저장하지 못했어요. 다시 시도해 주세요.",
    de: "Die Untertitel-Einstellungen konnten nicht gespeichert werden. Versuche es erneut.",
    hi: "सबटाइटल की सेटिंग्स सहेजी नहीं जा सकीं। फिर से कोशिश करें।",
  },

  // Fonts
  人文无衬线: {
    en: "Humanist sans",
    ja: "ヒューマニストサンセリフ",
    ko: "휴머니스트 산세리프",
    de: "Humanistische Grotesk",
    hi: "ह्यूमनिस्ट सैन्स",
  },
  衬线字体: { en: "Serif", ja: "セリフ体", ko: "세리프체", de: "Serifenschrift", hi: "सेरिफ़" },
  宋体: { en: "Song", ja: "明朝体", ko: "명조체", de: "Song", hi: "सोंग" },
  楷体: { en: "Kai", ja: "楷書体", ko: "해서체", de: "Kai", hi: "काई" },
  正在加载字幕字体: {
    en: "Loading the subtitle font",
    ja: "字幕フォントを読み込み中",
    ko: "자막 글꼴을 불러오는 중",
    de: "Untertitelschrift wird geladen",
    hi: "सबटाइटल का फ़ॉन्ट लोड हो रहा है",
  },
  字幕字体加载失败: {
    en: "Could not load the subtitle font",
    ja: "字幕フォントを読み込めませんでした",
    ko: "자막 글꼴을 불러오지 못했어요",
    de: "Die Untertitelschrift konnte nicht geladen werden",
    hi: "सबटाइटल का फ़ॉन्ट लोड नहीं हो सका",
  },
  重试加载字体: {
    en: "Retry",
    ja: "フォントを再読み込み",
    ko: "글꼴 다시 불러오기",
    de: "Schrift erneut laden",
    hi: "फ़ॉन्ट फिर लोड करें",
  },

  // About, and the summary
  暂无简介: {
    en: "No description",
    ja: "説明はありません",
    ko: "소개가 없어요",
    de: "Keine Beschreibung",
    hi: "कोई विवरण नहीं",
  },
  "AI 摘要尚未生成，处理完成后会显示在这里。": {
    en: "There is no AI summary yet. It will appear here once it is ready.",
    ja: "AI 要約はまだありません。できあがるとここに表示されます。",
    ko: "아직 AI 요약이 없어요. 준비되면 여기에 표시돼요.",
    de: "Es gibt noch keine KI-Zusammenfassung. Sie erscheint hier, sobald sie fertig ist.",
    hi: "AI सारांश अभी नहीं बना है। तैयार होने पर यहाँ दिखेगा।",
  },
  "摘要加载失败，请重试。": {
    en: "Could not load the summary. Please retry.",
    ja: "要約を読み込めませんでした。もう一度お試しください。",
    ko: "요약을 불러오지 못했어요. 다시 시도해 주세요.",
    de: "Die Zusammenfassung konnte nicht geladen werden. Versuche es erneut.",
    hi: "सारांश लोड नहीं हो सका। फिर कोशिश करें।",
  },
  "正在加载摘要…": {
    en: "Loading the summary…",
    ja: "要約を読み込み中…",
    ko: "요약을 불러오는 중…",
    de: "Zusammenfassung wird geladen…",
    hi: "सारांश लोड हो रहा है…",
  },
  重新加载摘要: {
    en: "Reload the summary",
    ja: "要約を再読み込み",
    ko: "요약 다시 불러오기",
    de: "Zusammenfassung neu laden",
    hi: "सारांश फिर लोड करें",
  },
  重点片段: {
    en: "Highlights",
    ja: "ハイライト",
    ko: "주요 장면",
    de: "Höhepunkte",
    hi: "मुख्य अंश",
  },

  // Words and phrases to learn
  "全部标记掌握（{count}）": {
    en: "Master all ({count})",
    ja: "すべて習得済みにする（{count}）",
    ko: "모두 학습 완료로 표시 ({count})",
    de: "Alle als gelernt markieren ({count})",
    hi: "सभी को सीखा हुआ मानें ({count})",
  },
  "已掌握 {updated}，跳过 {skipped}，失败 {failed}。": {
    en: "Mastered {updated}, skipped {skipped}, failed {failed}.",
    ja: "習得済み {updated}、スキップ {skipped}、失敗 {failed}。",
    ko: "학습 완료 {updated}, 건너뜀 {skipped}, 실패 {failed}.",
    de: "Gelernt: {updated}, übersprungen: {skipped}, fehlgeschlagen: {failed}.",
    hi: "सीखे {updated}, छोड़े {skipped}, असफल {failed}।",
  },

  // What was saved from the episode
  "播放原句 {time}": {
    en: "Play context {time}",
    ja: "元の文を再生 {time}",
    ko: "원래 문장 재생 {time}",
    de: "Satz ab {time} abspielen",
    hi: "मूल वाक्य चलाएँ {time}",
  },
  暂无句子笔记: {
    en: "No saved sentences",
    ja: "保存した文はありません",
    ko: "저장한 문장이 없어요",
    de: "Keine gespeicherten Sätze",
    hi: "कोई सहेजा हुआ वाक्य नहीं",
  },
  打开句子笔记: {
    en: "Open sentence notes",
    ja: "文ノートを開く",
    ko: "문장 노트 열기",
    de: "Satznotizen öffnen",
    hi: "वाक्यों के नोट खोलें",
  },
};
