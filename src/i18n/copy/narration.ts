import type { CopyTable } from "../copy-table";

/** Books read aloud. */
export const narrationCopy: CopyTable = {
  听书进度: {
    en: "Listening position",
    ja: "再生位置",
    ko: "듣는 위치",
    de: "Hörposition",
    hi: "सुनने की प्रगति",
  },
  "下一段正在生成，完成后会自动继续。": {
    en: "The next part is being generated. Playback continues as soon as it is ready.",
    ja: "次の段落を生成しています。できあがると自動で続きを再生します。",
    ko: "다음 부분을 만들고 있어요. 완료되면 자동으로 이어서 재생해요.",
    de: "Der nächste Teil wird gerade erstellt. Danach geht es von selbst weiter.",
    hi: "अगला भाग बनाया जा रहा है। तैयार होते ही सुनना अपने आप जारी रहेगा।",
  },

  // What the voices are like
  磁性沉稳: {
    en: "Deep and steady",
    ja: "深く落ち着いた声",
    ko: "깊고 차분한 목소리",
    de: "Tief und ruhig",
    hi: "गहरी और स्थिर",
  },
  清晰知性: {
    en: "Clear and thoughtful",
    ja: "明瞭で知的な声",
    ko: "또렷하고 지적인 목소리",
    de: "Klar und besonnen",
    hi: "साफ़ और विचारशील",
  },
  温和可信: {
    en: "Gentle and trustworthy",
    ja: "穏やかで信頼感のある声",
    ko: "온화하고 믿음직한 목소리",
    de: "Sanft und vertrauenswürdig",
    hi: "सौम्य और भरोसेमंद",
  },
  神秘叙事: {
    en: "Mysterious narration",
    ja: "神秘的な語り",
    ko: "신비로운 내레이션",
    de: "Geheimnisvolle Erzählstimme",
    hi: "रहस्यमय अंदाज़",
  },
  专业自然: {
    en: "Professional and natural",
    ja: "プロらしく自然な声",
    ko: "전문적이고 자연스러운 목소리",
    de: "Professionell und natürlich",
    hi: "पेशेवर और स्वाभाविक",
  },
  经典有声书: {
    en: "Classic audiobook",
    ja: "定番のオーディオブック",
    ko: "클래식 오디오북",
    de: "Klassisches Hörbuch",
    hi: "क्लासिक ऑडियोबुक",
  },
  明亮叙事: {
    en: "Bright narration",
    ja: "明るい語り",
    ko: "밝은 내레이션",
    de: "Helle Erzählstimme",
    hi: "जीवंत अंदाज़",
  },
};
