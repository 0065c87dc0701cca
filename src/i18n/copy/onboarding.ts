/*
 * Supplies the translations for setting up learning, including its sign-in prompt and its load and
 * save failures.
 */
import type { CopyTable } from "../copy-table";

/**
 * Keys must equal the Chinese text to the character, punctuation included: "没有保存成功，请重试。" without
 * its final "。" is a different key.
 */
export const onboardingCopy: CopyTable = {
  稍后设置: {
    en: "Set up later",
    ja: "あとで設定",
    ko: "나중에 설정",
    de: "Später einrichten",
    hi: "बाद में सेट करें",
  },
  请先登录: {
    en: "Sign in to continue",
    ja: "続けるにはログインしてください",
    ko: "계속하려면 로그인해 주세요",
    de: "Melde dich an, um fortzufahren",
    hi: "जारी रखने के लिए साइन इन करें",
  },
  学习资料加载失败: {
    en: "Unable to load learning setup",
    ja: "学習設定を読み込めませんでした",
    ko: "학습 설정을 불러오지 못했어요",
    de: "Die Lerneinstellungen konnten nicht geladen werden",
    hi: "सीखने की सेटिंग्स लोड नहीं हो सकीं",
  },
  "没有保存成功，请重试。": {
    en: "Could not save. Please try again.",
    ja: "保存できませんでした。もう一度お試しください。",
    ko: "저장하지 못했어요. 다시 시도해 주세요.",
    de: "Speichern fehlgeschlagen. Versuche es erneut.",
    hi: "सहेजा नहीं जा सका। फिर से कोशिश करें।",
  },
};
