import type { CopyTable } from "../copy-table";

/** Copy of the kit's own widgets. */
export const kitCopy: CopyTable = {
  好: { en: "OK", ja: "OK", ko: "확인", de: "OK", hi: "ठीक है" },
  进度: { en: "Progress", ja: "進捗", ko: "진행률", de: "Fortschritt", hi: "प्रगति" },

  // What an item of material is
  书籍: {
    en: "{count:Book|Books}",
    ja: "書籍",
    ko: "도서",
    de: "{count:Buch|Bücher}",
    hi: "{count:किताब|किताबें}",
  },
  文档: {
    en: "{count:Document|Documents}",
    ja: "ドキュメント",
    ko: "문서",
    de: "{count:Dokument|Dokumente}",
    hi: "दस्तावेज़",
  },
  "视频 · {facts}": {
    en: "Video · {facts}",
    ja: "動画 · {facts}",
    ko: "동영상 · {facts}",
    de: "Video · {facts}",
    hi: "वीडियो · {facts}",
  },
  "音频 · {facts}": {
    en: "Audio · {facts}",
    ja: "音声 · {facts}",
    ko: "오디오 · {facts}",
    de: "Audio · {facts}",
    hi: "ऑडियो · {facts}",
  },
  "有声书 · {facts}": {
    en: "Audiobook · {facts}",
    ja: "オーディオブック · {facts}",
    ko: "오디오북 · {facts}",
    de: "Hörbuch · {facts}",
    hi: "ऑडियोबुक · {facts}",
  },
  "书籍 · {facts}": {
    en: "Book · {facts}",
    ja: "書籍 · {facts}",
    ko: "도서 · {facts}",
    de: "Buch · {facts}",
    hi: "किताब · {facts}",
  },
  "文档 · {facts}": {
    en: "Document · {facts}",
    ja: "ドキュメント · {facts}",
    ko: "문서 · {facts}",
    de: "Dokument · {facts}",
    hi: "दस्तावेज़ · {facts}",
  },
  文章: { en: "Article", ja: "記事", ko: "글", de: "Artikel", hi: "लेख" },
  网页: { en: "Web page", ja: "ウェブページ", ko: "웹페이지", de: "Webseite", hi: "वेब पेज" },
  粘贴文本: {
    en: "Pasted text",
    ja: "貼り付けたテキスト",
    ko: "붙여넣은 텍스트",
    de: "Eingefügter Text",
    hi: "पेस्ट किया गया टेक्स्ट",
  },
  未知作者: {
    en: "Unknown author",
    ja: "著者不明",
    ko: "알 수 없는 저자",
    de: "Unbekannter Autor",
    hi: "अज्ञात लेखक",
  },

  // Pictures for covers and avatars
  "无法读取图片大小。": {
    en: "Could not read the image size.",
    ja: "画像のサイズを読み取れませんでした。",
    ko: "이미지 크기를 읽지 못했어요.",
    de: "Die Größe des Bildes konnte nicht gelesen werden.",
    hi: "तस्वीर का आकार नहीं पढ़ा जा सका।",
  },
  "图片不能超过 5 MB。": {
    en: "Images must be 5 MB or smaller.",
    ja: "画像は 5 MB 以下にしてください。",
    ko: "이미지는 5MB 이하여야 해요.",
    de: "Bilder dürfen höchstens 5 MB groß sein.",
    hi: "तस्वीर 5 MB या उससे छोटी होनी चाहिए।",
  },
  "请选择 JPG、PNG、GIF 或 WebP 图片。": {
    en: "Choose a JPG, PNG, GIF, or WebP image.",
    ja: "JPG、PNG、GIF、WebP のいずれかの画像を選んでください。",
    ko: "JPG, PNG, GIF 또는 WebP 이미지를 선택해 주세요.",
    de: "Wähle ein Bild im Format JPG, PNG, GIF oder WebP.",
    hi: "JPG, PNG, GIF या WebP तस्वीर चुनें।",
  },
  "已选择 {count} 个标签，点击后自动保存": {
    en: "{count} {count:tag|tags} selected · changes save automatically",
    ja: "{count} 個選択中 · 変更は自動で保存されます",
    ko: "{count}개 선택됨 · 변경 사항은 자동 저장돼요",
    de: "Ausgewählte Tags: {count} · Änderungen werden automatisch gespeichert",
    hi: "चुने हुए टैग: {count} · बदलाव अपने आप सहेजे जाते हैं",
  },
};
