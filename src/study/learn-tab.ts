import type { NotebookItemType } from "@/model/notebook-filters";

const noteTabs = ["vocabulary", "phrases", "sentences"] as const;
export type NoteTab = (typeof noteTabs)[number];
export type LearnTab = NoteTab | "overview";

/** The tab that an address asks for. */
export const mobileLearnTab = (value: unknown): LearnTab =>
  noteTabs.find((tab) => tab === value) ?? "overview";

/** A press counts until another address asks for another tab. */
export type TabChoice = { tab: NoteTab; routeTab: LearnTab };

export function shownTab(routeTab: LearnTab, choice: TabChoice | undefined): NoteTab {
  const tab = choice?.routeTab === routeTab ? choice.tab : routeTab;
  return tab === "overview" ? "vocabulary" : tab;
}

type TabNotes = { itemType: NotebookItemType; type: "word" | "phrase" | "sentence"; search: string };

/** What each tab lists, and the copy of its search field. */
export const tabNotes: Record<NoteTab, TabNotes> = {
  vocabulary: { itemType: "vocabulary", type: "word", search: "搜索单词" },
  phrases: { itemType: "vocabulary", type: "phrase", search: "搜索短语" },
  sentences: { itemType: "sentence", type: "sentence", search: "搜索句子" },
};
