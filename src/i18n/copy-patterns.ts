/*
 * Pairs regular expressions for finished Chinese sentences with their wording in the other
 * languages. The values sit inside the sentence already, so each expression captures them and the
 * translated row puts them back by number. What is captured goes in as it stands, which suits
 * digits and product names but not words that need translating.
 */
import type { CopyRow } from "./copy-table";

/**
 * Copy that is put together around values before it is localized. "{1}" stands for the expression's first group, and the
 * first row that matches decides. These rows only become fewer: new copy with values is written with `fillCopy`.
 */
export type CopyPattern = { expression: RegExp } & CopyRow;

/**
 * Every expression is anchored at both ends, so a sentence with one extra character matches no
 * row. "引用资料 (2/5)" captures 2 and 5 and reads "References (2/5)" in English. The hour needs two
 * digits: "每天 08:00 提醒" matches, "每天 8:00 提醒" does not. Full-width brackets are plain characters
 * here, while the ASCII ones must be escaped to not form a group. A change to the Chinese wording
 * on a screen has to be made in its expression too.
 */
export const mobileCopyPatterns: readonly CopyPattern[] = [
  {
    expression: /^同意 Zav 使用 (Gmail|Google Drive) 数据吗？$/,
    en: "Allow Zav to use {1} data?",
    ja: "Zav に {1} のデータの利用を許可しますか？",
    ko: "Zav가 {1} 데이터를 사용하도록 허용할까요?",
    de: "Darf Zav deine Daten aus {1} verwenden?",
    hi: "क्या Zav को {1} का डेटा इस्तेमाल करने दें?",
  },
  {
    expression: /^你可以断开 (Gmail|Google Drive) 以停止后续访问，也可在 Zav 对话列表中删除相关对话。$/,
    en: "Disconnect {1} to stop future access. You can delete related conversations from the Zav conversation list.",
    ja: "{1} の接続を解除すると、以後のアクセスは停止します。関連する会話は Zav の会話一覧から削除できます。",
    ko: "{1} 연결을 해제하면 이후 접근이 중단돼요. 관련 대화는 Zav 대화 목록에서 삭제할 수 있어요.",
    de: "Trenne {1}, um weitere Zugriffe zu beenden. Zugehörige Unterhaltungen kannst du in der Unterhaltungsliste von Zav löschen.",
    hi: "आगे की पहुँच रोकने के लिए {1} को डिस्कनेक्ट करें। इससे जुड़ी बातचीत आप Zav की बातचीत सूची से मिटा सकते हैं।",
  },
  {
    expression: /^引用资料 \((\d+)\/(\d+)\)$/,
    en: "References ({1}/{2})",
    ja: "参考資料 ({1}/{2})",
    ko: "참고 자료 ({1}/{2})",
    de: "Quellen ({1}/{2})",
    hi: "संदर्भ सामग्री ({1}/{2})",
  },
  {
    expression: /^每天 (\d{2}):00 提醒$/,
    en: "Remind me daily at {1}:00",
    ja: "毎日 {1}:00 にお知らせ",
    ko: "매일 {1}:00에 알림",
    de: "Täglich um {1}:00 Uhr erinnern",
    hi: "रोज़ {1}:00 बजे याद दिलाएँ",
  },
  {
    expression: /^文档资源加载失败（HTTP (\d+)）。$/,
    en: "The text could not be loaded (HTTP {1}). Try again.",
    ja: "テキストを読み込めませんでした（HTTP {1}）。もう一度お試しください。",
    ko: "텍스트를 불러오지 못했어요(HTTP {1}). 다시 시도해 주세요.",
    de: "Der Text konnte nicht geladen werden (HTTP {1}). Versuche es erneut.",
    hi: "पाठ लोड नहीं हो सका (HTTP {1})। फिर से कोशिश करें।",
  },
  {
    expression: /^文件超过 (\d+) MB 上限。$/,
    en: "The file is larger than {1} MB.",
    ja: "ファイルが上限の {1} MB を超えています。",
    ko: "파일이 {1}MB 한도를 넘었어요.",
    de: "Die Datei ist größer als {1} MB.",
    hi: "फ़ाइल {1} MB की सीमा से बड़ी है।",
  },
  {
    expression: /^图片上传失败（HTTP (\d+)）。$/,
    en: "Image upload failed (HTTP {1}).",
    ja: "画像をアップロードできませんでした（HTTP {1}）。",
    ko: "이미지를 업로드하지 못했어요(HTTP {1}).",
    de: "Das Bild konnte nicht hochgeladen werden (HTTP {1}).",
    hi: "तस्वीर अपलोड नहीं हो सकी (HTTP {1})।",
  },
];
