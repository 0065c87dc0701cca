/*
 * Offers the choices of paper, translation and type size, and below them the actions for the whole
 * text. It holds no settings of its own: each control sends up a complete new look, and the value
 * that comes back down is what it shows. Actions that lead elsewhere go through the sheet's
 * dismiss, whereas the favorite button acts in place and leaves the sheet open. An action whose
 * callback is absent has no button.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import type { ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { Favorite } from "@/library/use-favorite-toggle";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { Radio, RadioGroup } from "@/ui/radio";
import { SegmentedControl } from "@/ui/segmented-control";
import { Text } from "@/ui/text";
import { ZavPill } from "@/ui/zav-pill";
import {
  type ReaderTranslationMode,
  readerLanguageLabel,
  readerTranslationModes,
} from "../pages/reader-translation";
import { type ReaderLook, readerPapers, readerTypeSizes, readerTypography } from "../reader-look";

type SettingsSheetProps = {
  /**
   * The look in force. Since the controls show this value, a choice becomes visible only when the
   * parent has taken it over.
   */
  look: ReaderLook;
  /**
   * Expects the whole look, not just the changed part. Each control spreads the present look and
   * overwrites one field, so a new paper leaves translation and type size as they were.
   */
  onChange: (look: ReaderLook) => void;
  /**
   * Without it the button is left out. While isSaving is set the button is disabled, so a second
   * tap cannot toggle again before the first is through.
   */
  favorite: Favorite | undefined;
  onContents: () => void;
  /** Absent in a build without the assistant. */
  onAsk?: () => void;
  /** Absent for a text that is no book. */
  onBookTools?: () => void;
  /** Absent for a text that has no other layout. */
  onOriginalLayout?: () => void;
  onClose: () => void;
  /** Stands with the other things to do with the text. */
  children?: ReactNode;
};

// The text itself stands last: a learner who opens these settings looks for a translation.
const modes = [...readerTranslationModes.slice(1), ...readerTranslationModes.slice(0, 1)];

/** How the text looks, and what can be done with all of it. */
export function SettingsSheet({
  look,
  onChange,
  favorite,
  onContents,
  onAsk,
  onBookTools,
  onOriginalLayout,
  onClose,
  children,
}: SettingsSheetProps) {
  const kit = useMobileStyles();
  const { t } = useTranslation();
  // The pages take their measures from the same function, so the numbers shown here are those the
  // text is cut with.
  const { fontSize, lineHeight } = readerTypography(look.typeSize);
  // Callbacks that open something else are handed to dismiss and not called directly, which leaves
  // it to the sheet to close along with them. The children are drawn as they come and get no
  // dismiss, so what they do does not close this sheet by itself.
  return (
    <MaterialSheet title="阅读设置" scrollable share="64%" done onClose={onClose}>
      {(dismiss) => (
        <BottomSheetScrollView contentContainerStyle={styles.content}>
          <SegmentedControl
            label="纸张"
            options={readerPapers}
            value={look.paper}
            onChange={(paper) => onChange({ ...look, paper })}
          />
          <TranslationChoice
            value={look.translation}
            onChange={(translation) => onChange({ ...look, translation })}
          />
          <View style={styles.row}>
            <Text style={styles.name}>字号</Text>
            <Text style={kit.meta}>
              {fillCopy("{size} px · 行距 {height} px", { size: fontSize, height: lineHeight })}
            </Text>
          </View>
          <SegmentedControl
            label="字号"
            options={readerTypeSizes}
            value={look.typeSize}
            onChange={(typeSize) => onChange({ ...look, typeSize })}
          />
          <View style={styles.actions}>
            <Pill active label="打开目录" onPress={() => dismiss(onContents)} />
            {onBookTools && <Pill label="搜索与书签" onPress={() => dismiss(onBookTools)} />}
            {onOriginalLayout && <Pill label="切换原书模式" onPress={() => dismiss(onOriginalLayout)} />}
            {onAsk && <ZavPill onPress={() => dismiss(onAsk)} />}
            {children}
            {favorite && (
              <Pill
                active={favorite.isFavorited}
                disabled={favorite.isSaving}
                label={favorite.isFavorited ? t("favorited") : "收藏文档"}
                onPress={favorite.toggle}
              />
            )}
          </View>
        </BottomSheetScrollView>
      )}
    </MaterialSheet>
  );
}

type TranslationChoiceProps = {
  /**
   * Both the checked radio and its highlighted pill are derived from this value, so they cannot
   * disagree.
   */
  value: ReaderTranslationMode;
  onChange: (mode: ReaderTranslationMode) => void;
};

/** Names of languages are too long to stand side by side in equal parts. */
function TranslationChoice({ value, onChange }: TranslationChoiceProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // The group hands back what was chosen, and looking it up in modes turns it into a known mode
  // again; a value that is not among them leaves the present one in force. The order drawn is that
  // of modes, with the first entry moved to the end: of A, B, C the learner sees B, C, A.
  return (
    <RadioGroup
      accessibilityLabel={copy("译文")}
      value={value}
      onChange={(chosen) => onChange(modes.find((mode) => mode === chosen) ?? value)}
      style={styles.actions}
    >
      {modes.map((mode) => (
        <Radio key={mode} value={mode} style={[kit.pill, mode === value && kit.pillActive]}>
          <Text style={[kit.pillText, mode === value && kit.pillTextActive]}>
            {readerLanguageLabel(mode)}
          </Text>
        </Radio>
      ))}
    </RadioGroup>
  );
}

/**
 * The actions style serves the buttons and the translation choices alike: both wrap onto further
 * lines when labels are long.
 */
const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 20, paddingBottom: 20 },
  row: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  name: { fontSize: 15, lineHeight: 21 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
