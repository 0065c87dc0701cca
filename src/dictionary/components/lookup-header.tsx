/*
 * Draws the top row of a look-up: the word, a save button per learning status, and a close button.
 * It holds no state of its own. What is saved, whether a save is running and how to save come from
 * the look-up, so the row looks the same in whichever frame it is placed.
 */
import CircleCheck from "lucide-react-native/icons/circle-check";
import Notebook from "lucide-react-native/icons/notebook";
import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";
import { learningStatusLabels } from "@/model/learning-status";
import { IconButton } from "@/ui/icon-button";
import { disabledLook } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { WordLookupState } from "../use-word-lookup";

/**
 * The order here is the order on screen. The const assertion keeps each status a literal, so it
 * can index the labels and be passed to saveAs without a cast.
 */
const statusButtons = [
  { status: "new", Icon: Notebook },
  { status: "mastered", Icon: CircleCheck },
] as const;

type LookupHeaderProps = {
  word: string;
  lookup: WordLookupState;
  closeLabel: string;
  /**
   * In the full-meaning sheet this is the sheet's own close function; in the card and the side
   * pane it also cancels generation.
   */
  onClose: () => void;
};

/** The word, the two ways to save it, and the way out. */
export function LookupHeader({ word, lookup, closeLabel, onClose }: LookupHeaderProps) {
  const { colors } = useThemeColors();
  // Without canSave just the close button is left. While a save runs both status buttons are
  // dimmed and locked, so a second save can't start from here; the close button still works.
  const { canSave, status: current, saving, saveAs } = lookup;
  return (
    <View style={styles.header}>
      <Text
        localize={false}
        accessibilityLanguage="en"
        accessibilityRole="header"
        numberOfLines={2}
        style={styles.word}
      >
        {word}
      </Text>
      <View style={styles.buttons}>
        {canSave && (
          <View style={[styles.statuses, saving && disabledLook]}>
            {statusButtons.map(({ status, Icon }) => (
              <IconButton
                key={status}
                Icon={Icon}
                label={learningStatusLabels[status]}
                active={status === current}
                disabled={saving}
                onPress={() => saveAs(status)}
              />
            ))}
          </View>
        )}
        <IconButton
          variant="plain"
          Icon={X}
          label={closeLabel}
          color={colors.mutedForeground}
          onPress={onClose}
        />
      </View>
    </View>
  );
}

/**
 * The automatic left margin keeps the buttons at the right edge even after they have wrapped below
 * the word.
 */
const styles = StyleSheet.create({
  // A word that is too long to stand beside the buttons stands above them: squeezed, it would break at any letter.
  header: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 8 },
  word: { flexGrow: 1, flexShrink: 1, fontSize: 20, lineHeight: 26, fontWeight: "700" },
  buttons: { flexDirection: "row", alignItems: "center", gap: 8, marginLeft: "auto" },
  statuses: { flexDirection: "row", gap: 8 },
});
