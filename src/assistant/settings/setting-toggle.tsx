/*
 * Draws a title with its notes on the left and a switch on the right. The switch is controlled: it
 * shows the value passed in and only reports a press, so it changes for good when the parent
 * passes the new value.
 */
import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { Switch } from "@/ui/switch";
import { Text } from "@/ui/text";

type SettingToggleProps = {
  /** In the learner's language, like the other texts. */
  title: string;
  /**
   * Stays visible when there is also a reason why the switch is unavailable, and stands before it.
   */
  detail?: string;
  /** Why it can't be changed now. */
  unavailableReason?: string;
  checked: boolean;
  disabled: boolean;
  onChange: (checked: boolean) => void;
};

/** Something that the assistant may or may not do. */
export function SettingToggle({
  title,
  detail,
  unavailableReason,
  checked,
  disabled,
  onChange,
}: SettingToggleProps) {
  const kit = useMobileStyles();
  // Only undefined is left out; an empty string would still take a line. The same notes, joined by
  // spaces, become the switch's accessibility hint, and with no notes there is no hint.
  const notes = [detail, unavailableReason].filter((note) => note !== undefined);
  return (
    <View style={styles.row}>
      <View style={kit.rowCopy}>
        <Text localize={false} style={styles.title}>
          {title}
        </Text>
        {notes.map((note) => (
          <Text key={note} localize={false} style={kit.meta}>
            {note}
          </Text>
        ))}
      </View>
      <Switch
        accessibilityLabel={title}
        accessibilityHint={notes.join(" ") || undefined}
        value={checked}
        disabled={disabled}
        onValueChange={onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 44 },
  title: { fontSize: 15, lineHeight: 21 },
});
