/*
 * Shows the controls above a wordbook's words: the sort order, an explanation of the orders that
 * can be unfolded, and the filter by learning status. Sort, statuses and counts all come from the
 * words object, and presses go back to it, so the list and its controls share one state. Only the
 * unfolded explanation belongs to this component.
 */
import { useState } from "react";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningStatus } from "@/model/learning-status";
import type { WordbookSort } from "@/server/data/wordbooks";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { WordbookWords } from "../use-wordbook-words";

/**
 * The segments appear in this order, and each value is what setSort receives.
 */
const sorts: { value: WordbookSort; label: string }[] = [
  { value: "frequency", label: "推荐" },
  { value: "bnc", label: "BNC" },
  { value: "collins", label: "Collins" },
  { value: "frq", label: "FRQ" },
  { value: "alphabetical", label: "字母" },
];

/**
 * Each line is also its own React key, so no two may be the same.
 */
const explanations = [
  "可按词频、常用等级或字母顺序浏览词书。",
  "BNC 词频：按英国国家语料库中的词频顺序排列。",
  "当代高频：按当代英语文本中的词汇使用频率排列。",
  "Collins 等级：按柯林斯词典常用等级排列。",
  "字母顺序：按单词拼写从 A 到 Z 排列。",
];

const filters: { status: LearningStatus; label: string }[] = [
  { status: "new", label: "未学习" },
  { status: "learning", label: "学习中" },
  { status: "mastered", label: "已掌握" },
];

/** Order and filter of the words. */
export function WordbookControls({ wordbookKey, words }: { wordbookKey: string; words: WordbookWords }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // Starts folded, and is folded again whenever the controls are mounted anew.
  const [explained, setExplained] = useState(false);
  const { wordbook, sort, statuses } = words;
  // That book is a frequency list itself, so there is nothing to recommend beside it.
  const options = sorts.filter(({ value }) => wordbookKey !== "frq-8000" || value !== "frequency");
  // Until the wordbook has loaded there is no count and the label stands alone. The check is for
  // undefined, not for a falsy value, so a count of 0 still shows as "(0)". The result is already
  // translated, which is why the pills that use it turn localize off.
  const counted = (label: string, count: number | undefined) =>
    count === undefined ? copy(label) : `${copy(label)} (${numberText(count, language)})`;
  // No chosen status means that all words are shown, so the first pill is active for an empty
  // list. The status pills are judged one by one, and several can be active together.
  return (
    <>
      <Text style={kit.cardTitle}>排序</Text>
      <SegmentedControl label="排序" options={options} value={sort} onChange={words.setSort} />
      <Pill
        label={explained ? "收起排序说明" : "排序说明"}
        active={explained}
        aria-expanded={explained}
        onPress={() => setExplained(!explained)}
      />
      {explained && (
        <Surface>
          {explanations.map((line) => (
            <Text key={line} size="sm">
              {line}
            </Text>
          ))}
        </Surface>
      )}
      <SideBySide>
        <Pill
          label={counted("全部", wordbook?.total)}
          localize={false}
          active={statuses.length === 0}
          onPress={words.showAll}
        />
        {filters.map(({ status, label }) => (
          <Pill
            key={status}
            label={counted(label, wordbook?.statusCounts[status])}
            localize={false}
            active={statuses.includes(status)}
            onPress={() => words.toggleStatus(status)}
          />
        ))}
      </SideBySide>
    </>
  );
}
