/*
 * Draws the same summary component four times, from a full analysis down to a failed one. There is
 * no state and no request: the props written here decide what each copy shows.
 */
import { SentenceGrammarSummary } from "@/assistant/conversation/sentence-grammar-summary";
import { Page } from "@/ui/page";

/**
 * The four copies share these labels, so they differ by their other props alone.
 */
const labels = {
  basicPattern: "基本句型",
  sentenceFunction: "句子功能",
  sentenceStructure: "句子结构",
  voice: "语态",
  tense: "时态",
  clauseType: "从句类型",
  chineseTranslation: "中文翻译",
  complexity: "复杂度",
  grammarFramework: "语法框架",
  summaryUnavailable: "暂时无法分析这句话。",
  generatingSummary: "正在分析句子…",
};

/** The summary of a sentence, at its most and at its least. */
export default function SentenceSummary() {
  // The second copy has a score and nothing else, the third is still waiting, and the last is
  // waiting and failed at once, so the component has to choose between the two.
  return (
    <Page>
      <SentenceGrammarSummary
        text="The bridge was finished before the storm came."
        translation="桥在风暴来临之前就完工了。"
        structuredAnalysis={{
          patternStructure: "主语 + 谓语",
          sentenceFunction: "陈述句",
          patternType: "复合句",
          patternVoice: "被动语态",
          sentenceTense: "一般过去时",
          clauseType: "",
          complexityScore: 7.2,
        }}
        labels={labels}
      />
      <SentenceGrammarSummary structuredAnalysis={{ complexityScore: 14 }} labels={labels} />
      <SentenceGrammarSummary isAnalyzingStructured labels={labels} />
      <SentenceGrammarSummary isAnalyzingStructured structuredAnalysisError labels={labels} />
    </Page>
  );
}
