/*
 * Holds the texts shown around generated dictionary content and picks a set by language. The given
 * locale is first mapped to a learning language, and one that maps to none gets the English set.
 */
import { type LearningLanguage, learningLanguageForLocale } from "@/model/learning-languages";

/**
 * A record over fixed keys: a language that lacks one of these texts doesn't compile.
 */
type GenerationCopy = Record<"generated" | "signIn" | "loading" | "failed" | "retry", string>;

/**
 * Keyed by the learning-language type, so a language added there must get its texts here before
 * the code compiles. That is also why the lookup by a mapped language needs no check for a missing
 * set.
 */
const texts: Record<LearningLanguage, GenerationCopy> = {
  en: {
    generated: "AI generated",
    signIn: "Sign in to generate a dictionary definition",
    loading: "Generating dictionary definition…",
    failed: "Could not generate a dictionary definition",
    retry: "Retry",
  },
  "zh-Hans": {
    generated: "AI 生成",
    signIn: "登录后可生成词典释义",
    loading: "正在生成词典释义…",
    failed: "词典释义生成失败",
    retry: "重试",
  },
  ja: {
    generated: "AI生成",
    signIn: "辞書の語義を生成するにはログインしてください",
    loading: "辞書の語義を生成中…",
    failed: "辞書の語義を生成できませんでした",
    retry: "再試行",
  },
  ko: {
    generated: "AI 생성",
    signIn: "사전 뜻풀이를 생성하려면 로그인하세요",
    loading: "사전 뜻풀이 생성 중…",
    failed: "사전 뜻풀이를 생성하지 못했습니다",
    retry: "다시 시도",
  },
  de: {
    generated: "KI-generiert",
    signIn: "Melde dich an, um eine Wörterbuchdefinition zu erstellen",
    loading: "Wörterbuchdefinition wird erstellt…",
    failed: "Wörterbuchdefinition konnte nicht erstellt werden",
    retry: "Erneut versuchen",
  },
  hi: {
    generated: "AI से बना",
    signIn: "शब्दकोश में अर्थ बनाने के लिए साइन इन करें",
    loading: "शब्दकोश में अर्थ बनाया जा रहा है…",
    failed: "शब्दकोश में अर्थ नहीं बनाया जा सका",
    retry: "फिर कोशिश करें",
  },
};

/** The words that go with AI-made dictionary content, for an interface or learning language. */
export const dictionaryGenerationCopy = (language: string) =>
  texts[learningLanguageForLocale(language) ?? "en"];
