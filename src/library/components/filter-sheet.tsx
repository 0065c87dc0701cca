/*
 * Puts type, level, language and tags into a bottom sheet. There is no draft: the controls read
 * from `choice` and write straight back through its setters, so closing the sheet in another way
 * than by the button keeps the changes too. The footer stands outside the scroll view and stays in
 * reach however long the tags get.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import Trash2 from "lucide-react-native/icons/trash-2";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { PrimaryButton } from "@/ui/button";
import { ContentTagSelector } from "@/ui/content-tag-selectors";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SegmentedControl } from "@/ui/segmented-control";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { libraryLevelOptions, libraryTypeOptions } from "../library-filters";
import type { LibraryChoice } from "../use-library-choice";

/**
 * The values go to `setLanguage`, the labels are only shown. No entry stands for all languages, so
 * the learner can switch between them here but not clear the choice.
 */
const languageOptions = [
  { value: "en", label: "英语" },
  { value: "zh-Hans", label: "中文" },
  { value: "ja", label: "日语" },
];

/** Narrows the catalogue. Every change counts at once; the button only closes the sheet. */
export function FilterSheet({ choice, onClose }: { choice: LibraryChoice; onClose: () => void }) {
  const { filter, level, language } = choice.list;
  // The content is a function because the sheet hands its `dismiss` to it. The button calls that
  // in an arrow function, which keeps the press event from arriving as an argument. The scroll
  // view comes from the bottom sheet library, so that scrolling the filters and dragging the sheet
  // work together; a plain one would compete with the sheet for the same gesture.
  return (
    <MaterialSheet title="筛选" scrollable share="80%" onClose={onClose}>
      {(dismiss) => (
        <>
          <BottomSheetScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.body}>
            <Section title="内容类型">
              <SideBySide>
                {libraryTypeOptions.map(({ value, label }) => (
                  <Pill
                    key={value}
                    label={label}
                    active={value === filter}
                    onPress={() => choice.setFilter(value)}
                  />
                ))}
              </SideBySide>
            </Section>
            <Section title="等级">
              <SegmentedControl
                label="等级"
                options={libraryLevelOptions}
                value={level}
                onChange={choice.setLevel}
              />
            </Section>
            <Section title="语言">
              <SegmentedControl
                label="语言"
                options={languageOptions}
                value={language}
                onChange={choice.setLanguage}
              />
            </Section>
            <ContentTagSelector
              mode="unrestricted"
              value={choice.tags}
              onChange={choice.setTags}
              headerAction={
                <ClearTags disabled={choice.tags.length === 0} onPress={() => choice.setTags([])} />
              }
            />
          </BottomSheetScrollView>
          <View style={styles.footer}>
            <PrimaryButton onPress={() => dismiss()}>应用筛选</PrimaryButton>
          </View>
        </>
      )}
    </MaterialSheet>
  );
}

/**
 * Puts a small title above one control. The tag selector is not wrapped in it, as it has a header
 * slot of its own, which takes the clear button.
 */
function Section({ title, children }: { title: string; children: ReactNode }) {
  const kit = useMobileStyles();
  return (
    <View style={styles.section}>
      <Text style={kit.meta}>{title}</Text>
      {children}
    </View>
  );
}

/**
 * Clears nothing itself: the sheet passes a handler that sets an empty array, and disables the
 * button while `choice.tags` is empty.
 */
function ClearTags({ disabled, onPress }: { disabled: boolean; onPress: () => void }) {
  const { danger } = useThemeColors();
  // The line is only 17 points high. A `hitSlop` of 14 on each side adds 28, which makes about 45
  // points to touch at normal text size. The icon is hidden from screen readers because the text
  // beside it already names the action.
  return (
    <PressableView hitSlop={14} disabled={disabled} onPress={onPress} style={styles.clear}>
      <Trash2 size={13} color={danger} aria-hidden />
      <Text style={[styles.clearText, { color: danger }]}>清除标签</Text>
    </PressableView>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingHorizontal: 20, paddingTop: 4, paddingBottom: 20 },
  section: { gap: 10 },
  footer: { paddingHorizontal: 20, paddingTop: 10 },
  clear: { flexDirection: "row", alignItems: "center", gap: 4 },
  clearText: { fontSize: 12, lineHeight: 17, fontWeight: "600" },
});
