/*
 * Tells the learner how a round ended, or that there was nothing to study. RoundResult has
 * roundFigures work out three numbers from the stats, formats them for the interface language and
 * passes them as children to Result, the frame with icon and heading. NothingToStudy fills the
 * same frame with advice and two links instead of figures. The components keep no state, so they
 * follow their props on each render.
 */
import BookOpen from "lucide-react-native/icons/book-open";
import Hourglass from "lucide-react-native/icons/hourglass";
import PartyPopper from "lucide-react-native/icons/party-popper";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText, percentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useThemeColors } from "@/ui/theme";
import { type ReviewRoundStats, roundFigures } from "../study-round-stats";

/**
 * The keys also form the type of kind in ResultProps, so a new kind needs its icon here first.
 */
const icons = { done: PartyPopper, waiting: Hourglass, empty: BookOpen };

type ResultProps = { kind: keyof typeof icons; title: string; children: ReactNode };

function Result({ kind, title, children }: ResultProps) {
  const kit = useMobileStyles();
  const { accents, colors } = useThemeColors();
  // The capital letter is needed: JSX takes a lower-case name for a built-in element, not for this
  // variable.
  const Icon = icons[kind];
  return (
    <Surface emphasis style={styles.result}>
      <View style={[styles.icon, { backgroundColor: accents.accentSurfaceStrong }]}>
        <Icon size={32} color={colors.primary} aria-hidden />
      </View>
      <Text accessibilityRole="header" aria-level={2} style={[kit.sectionTitle, styles.centered]}>
        {title}
      </Text>
      {children}
    </Surface>
  );
}

/** What the learner has just done, in figures that can be read at a glance. */
export function RoundResult({ stats, waiting }: { stats: ReviewRoundStats; waiting: boolean }) {
  const kit = useMobileStyles();
  // These two count single answers, while the figures for cards count each card once. A card rated
  // three times adds three to answers, which is why the line below the figures spells out the
  // difference.
  const { answers, correct } = stats;
  const language = useInterfaceLanguage();
  // Accuracy is on a scale of 0 to 100 and percentText gets a fraction, so 80 goes in as 0.8. It
  // is compared with undefined rather than tested for truth, so that an accuracy of 0 is shown as
  // a number and only a missing one becomes a dash.
  const { newCards, reviewedCards, accuracy } = roundFigures(stats);
  return (
    <Result kind={waiting ? "waiting" : "done"} title="本轮学习统计">
      <View style={styles.figures}>
        <Figure label="学习新卡" value={numberText(newCards, language)} />
        {/* More than the day's goal counts: steps of minutes are reviews here, too. */}
        <Figure label="复习卡片" value={numberText(reviewedCards, language)} />
        <Figure label="正确率" value={accuracy === undefined ? "—" : percentText(accuracy / 100, language)} />
      </View>
      <Text style={[kit.meta, styles.centered]}>
        {answers > 0
          ? fillCopy("卡片数量去重；本轮正确 {correct} / {answers} 次，“忘记了”计为错误。", {
              correct,
              answers,
            })
          : "本轮尚无评分记录。"}
      </Text>
      <Text style={[kit.cardTitle, styles.centered]}>{waiting ? "等待下一学习步骤" : "本轮已完成"}</Text>
    </Result>
  );
}

/**
 * The outer View is one stop for a screen reader, which hears label and value together, as in
 * "label: 12". The spoken label is a plain string and must be translated here with copy; the
 * visible one is left to Text.
 */
function Figure({ label, value }: { label: string; value: string }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <View accessible accessibilityLabel={`${copy(label)}: ${value}`} style={styles.figure}>
      <Text localize={false} style={styles.number}>
        {value}
      </Text>
      <Text style={[kit.meta, styles.centered]}>{label}</Text>
    </View>
  );
}

/** A round without cards is no success: it says where cards come from. */
export const NothingToStudy = ({ askedForMore }: { askedForMore: boolean }) => (
  <Result kind="empty" title={askedForMore ? "没有更多新卡了" : "现在没有要学习的卡片"}>
    <Text size="sm" style={styles.centered}>
      播放或阅读时点一个单词并收藏，它就会成为新卡。也可以选一本词书来学。
    </Text>
    <View style={styles.links}>
      <TextLink href="/discover" label="去找资料" />
      <TextLink href="/wordbook-settings" label="选择词书" />
    </View>
  </Result>
);

/**
 * The icon's radius is half its side, which makes it a circle. Three figures of at least 84 with
 * two gaps of 12 need 276 in width; on less, or with wider labels, the row wraps. Tabular digits
 * all have the same width.
 */
const styles = StyleSheet.create({
  result: { alignItems: "center", gap: 12, paddingVertical: 24 },
  icon: { width: 64, height: 64, alignItems: "center", justifyContent: "center", borderRadius: 32 },
  centered: { textAlign: "center" },
  figures: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: 12, width: "100%" },
  figure: { flexGrow: 1, minWidth: 84, alignItems: "center" },
  number: { fontSize: 30, lineHeight: 38, fontWeight: "700", fontVariant: ["tabular-nums"] },
  links: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", columnGap: 24 },
});
