type GrammarSection<Example> = { title: string; body: string; examples?: Example[] };

/** One topic of the handbook. Its two lists of sections run in parallel; their examples need not. */
export type GrammarTopic = {
  slug: string;
  title: string;
  englishTitle: string;
  japaneseTitle: string;
  germanTitle: string;
  koreanTitle: string;
  hindiTitle: string;
  summary: string;
  englishSummary: string;
  sections: GrammarSection<{ english: string; chinese: string }>[];
  englishSections: GrammarSection<string>[];
};
