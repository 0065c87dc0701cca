/** What the learner reads about the last thing done with a line. */
export const sentenceStatusTexts = {
  idle: "选择字幕后可保存到学习。",
  savingSentence: "正在保存句子...",
  sentenceSaved: "已保存到句子笔记。",
  sentenceNotSaved: "保存句子失败，请稍后重试。",
  addingWord: "正在加入生词...",
  wordAdded: "已加入生词。",
  wordNotAdded: "加入生词失败，请稍后重试。",
  sentenceRemoved: "已取消收藏",
  sentenceNotRemoved: "取消收藏失败，请重试",
};

/**
 * Derived from the keys above, so a new status cannot be added without its text.
 */
export type SentenceStatus = keyof typeof sentenceStatusTexts;

/**
 * Idle, savingSentence and addingWord are neither succeeded nor failed, so a false here does not
 * mean failure.
 */
export const hasSucceeded = (status: SentenceStatus) =>
  status === "sentenceSaved" || status === "wordAdded" || status === "sentenceRemoved";

export const hasFailed = (status: SentenceStatus) =>
  status === "sentenceNotSaved" || status === "wordNotAdded" || status === "sentenceNotRemoved";
