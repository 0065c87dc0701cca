import type { CopyTable } from "../copy-table";

/** The tap-a-word layer, and what dictionary views share. */
export const dictionaryCopy: CopyTable = {
  上下文释义: {
    en: "Context meaning",
    ja: "文中での意味",
    ko: "문맥 속 뜻",
    de: "Bedeutung im Kontext",
    hi: "संदर्भ में अर्थ",
  },
  "正在加载上下文释义…": {
    en: "Loading the context meaning…",
    ja: "文中での意味を読み込み中…",
    ko: "문맥 속 뜻을 불러오는 중…",
    de: "Bedeutung wird geladen…",
    hi: "संदर्भ में अर्थ लोड हो रहा है…",
  },
  暂无上下文释义: {
    en: "No context meaning available",
    ja: "文中での意味はまだありません",
    ko: "문맥 속 뜻이 아직 없어요",
    de: "Keine Bedeutung im Kontext vorhanden",
    hi: "संदर्भ में अर्थ उपलब्ध नहीं है",
  },
  "未生成语境释义，请重试。": {
    en: "No context meaning was generated. Try again.",
    ja: "文中での意味を生成できませんでした。もう一度お試しください。",
    ko: "문맥 속 뜻을 만들지 못했어요. 다시 시도해 주세요.",
    de: "Es wurde keine Bedeutung im Kontext erstellt. Versuche es erneut.",
    hi: "संदर्भ में अर्थ नहीं बन सका। फिर से कोशिश करें।",
  },
  重试语境释义: {
    en: "Retry context meaning",
    ja: "文中での意味を再試行",
    ko: "문맥 속 뜻 다시 시도",
    de: "Bedeutung im Kontext erneut abrufen",
    hi: "संदर्भ में अर्थ फिर से लाएँ",
  },
  "正在加载词典释义…": {
    en: "Loading dictionary definitions…",
    ja: "辞書の語義を読み込み中…",
    ko: "사전 뜻풀이를 불러오는 중…",
    de: "Wörterbuchdefinitionen werden geladen…",
    hi: "शब्दकोश के अर्थ लोड हो रहे हैं…",
  },
  "释义加载失败，轻点重试": {
    en: "Could not load the meaning. Tap to retry",
    ja: "意味を読み込めませんでした。タップして再試行",
    ko: "뜻을 불러오지 못했어요. 탭하여 다시 시도",
    de: "Bedeutung nicht geladen. Zum Wiederholen tippen",
    hi: "अर्थ लोड नहीं हो सका। फिर कोशिश के लिए टैप करें",
  },
  查看完整释义: {
    en: "View full meaning",
    ja: "すべての意味を見る",
    ko: "전체 뜻 보기",
    de: "Alle Bedeutungen ansehen",
    hi: "पूरा अर्थ देखें",
  },
  关闭查词: {
    en: "Close word look-up",
    ja: "単語の検索を閉じる",
    ko: "단어 찾기 닫기",
    de: "Wortsuche schließen",
    hi: "शब्द खोज बंद करें",
  },
  "请先选择词典条目或生成语境释义。": {
    en: "Choose a dictionary entry or generate a context meaning first.",
    ja: "先に辞書の項目を選ぶか、文中での意味を生成してください。",
    ko: "먼저 사전 항목을 선택하거나 문맥 속 뜻을 만들어 주세요.",
    de: "Wähle zuerst einen Wörterbucheintrag oder lass die Bedeutung im Kontext erstellen.",
    hi: "पहले शब्दकोश की कोई प्रविष्टि चुनें या संदर्भ में अर्थ बनवाएँ।",
  },

  // Meanings
  释义来源: {
    en: "Dictionary source",
    ja: "語義の出典",
    ko: "뜻풀이 출처",
    de: "Quelle der Definition",
    hi: "अर्थ का स्रोत",
  },
  查看例句: {
    en: "Show examples",
    ja: "例文を表示",
    ko: "예문 보기",
    de: "Beispiele anzeigen",
    hi: "उदाहरण दिखाएँ",
  },
  收起例句: {
    en: "Hide examples",
    ja: "例文を隠す",
    ko: "예문 숨기기",
    de: "Beispiele ausblenden",
    hi: "उदाहरण छिपाएँ",
  },

  // Pronunciation. The accents stand before a phonetic spelling.
  英: { en: "UK", ja: "英", ko: "영", de: "UK", hi: "UK" },
  美: { en: "US", ja: "米", ko: "미", de: "US", hi: "US" },
  播放发音: {
    en: "Play pronunciation",
    ja: "発音を再生",
    ko: "발음 듣기",
    de: "Aussprache abspielen",
    hi: "उच्चारण सुनें",
  },
  播放英式发音: {
    en: "Play British pronunciation",
    ja: "イギリス英語の発音を再生",
    ko: "영국식 발음 듣기",
    de: "Britische Aussprache abspielen",
    hi: "ब्रिटिश उच्चारण सुनें",
  },
  播放美式发音: {
    en: "Play American pronunciation",
    ja: "アメリカ英語の発音を再生",
    ko: "미국식 발음 듣기",
    de: "Amerikanische Aussprache abspielen",
    hi: "अमेरिकी उच्चारण सुनें",
  },
  暂停发音: {
    en: "Pause pronunciation",
    ja: "発音を一時停止",
    ko: "발음 일시정지",
    de: "Aussprache anhalten",
    hi: "उच्चारण रोकें",
  },
  "正在加载发音…": {
    en: "Loading pronunciation…",
    ja: "発音を読み込み中…",
    ko: "발음을 불러오는 중…",
    de: "Aussprache wird geladen…",
    hi: "उच्चारण लोड हो रहा है…",
  },
  "发音加载失败，请重试。": {
    en: "Could not load audio. Try again.",
    ja: "音声を読み込めませんでした。もう一度お試しください。",
    ko: "음성을 불러오지 못했어요. 다시 시도해 주세요.",
    de: "Der Ton konnte nicht geladen werden. Versuche es erneut.",
    hi: "ऑडियो लोड नहीं हो सका। फिर से कोशिश करें।",
  },
  "发音播放失败，请重试。": {
    en: "Audio playback failed. Try again.",
    ja: "音声を再生できませんでした。もう一度お試しください。",
    ko: "음성을 재생하지 못했어요. 다시 시도해 주세요.",
    de: "Der Ton konnte nicht abgespielt werden. Versuche es erneut.",
    hi: "ऑडियो नहीं चल सका। फिर से कोशिश करें।",
  },

  // Counts above the notebook
  "笔记数量更新失败，请重试。": {
    en: "Could not update note counts. Please retry.",
    ja: "ノートの件数を更新できませんでした。もう一度お試しください。",
    ko: "노트 수를 업데이트하지 못했어요. 다시 시도해 주세요.",
    de: "Die Anzahl der Notizen konnte nicht aktualisiert werden. Versuche es erneut.",
    hi: "नोट की गिनती अपडेट नहीं हो सकी। फिर से कोशिश करें।",
  },
  重试统计: {
    en: "Retry counts",
    ja: "件数を再取得",
    ko: "개수 다시 불러오기",
    de: "Anzahl erneut abrufen",
    hi: "गिनती फिर से लाएँ",
  },
};
