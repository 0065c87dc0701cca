import ChevronRight from "lucide-react-native/icons/chevron-right";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "./kit-styles";
import { PressableView } from "./pressable-view";
import { Switch } from "./switch";
import { Text } from "./text";
import { useThemeColors } from "./theme";

export type SettingsRowProps = {
  title: string;
  /** Below the title. */
  detail?: string;
  icon?: ReactNode;
  /** Without a card of its own: one of several rows in a sheet or a list. */
  plain?: boolean;
};

/** Frame and title style of a settings row. */
export function useSettingsRow(plain = false) {
  const kit = useMobileStyles();
  return plain
    ? { frame: styles.plain, title: styles.plainTitle }
    : { frame: [kit.surface, styles.card], title: kit.cardTitle };
}

type ContentProps = SettingsRowProps & {
  /** What is set now, at the end of the row. */
  value?: string;
  destructive?: boolean;
  chevron?: boolean;
};

export function SettingsRowContent({
  title,
  detail,
  icon,
  plain,
  value,
  destructive = false,
  chevron = false,
}: ContentProps) {
  const kit = useMobileStyles();
  const { colors, danger } = useThemeColors();
  const look = useSettingsRow(plain);
  return (
    <>
      {icon}
      <View style={kit.rowCopy}>
        <Text style={[look.title, destructive && { color: danger }]}>{title}</Text>
        {detail && <Text style={kit.meta}>{detail}</Text>}
      </View>
      {value && <Text style={[kit.meta, styles.value]}>{value}</Text>}
      {chevron && <ChevronRight size={18} color={colors.mutedForeground} aria-hidden />}
    </>
  );
}

type SettingsButtonProps = ContentProps & {
  /** Locks the row while what it started runs. */
  busy?: boolean;
  onPress: () => void;
};

/** A row that does something. With a `chevron` it opens a sheet or a choice. */
export function SettingsButton({ busy = false, onPress, ...content }: SettingsButtonProps) {
  return (
    <PressableView
      aria-busy={busy}
      disabled={busy}
      onPress={onPress}
      style={useSettingsRow(content.plain).frame}
    >
      <SettingsRowContent {...content} />
    </PressableView>
  );
}

type SettingsSwitchProps = SettingsRowProps & {
  value: boolean;
  disabled?: boolean;
  onValueChange: (value: boolean) => void;
};

/** A row that is on or off. */
export function SettingsSwitch({ value, disabled, onValueChange, ...content }: SettingsSwitchProps) {
  const copy = useZavCopy();
  return (
    <View style={useSettingsRow(content.plain).frame}>
      <SettingsRowContent {...content} />
      <Switch
        accessibilityLabel={copy(content.title)}
        value={value}
        disabled={disabled}
        onValueChange={onValueChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: "row", alignItems: "center", minHeight: 64 },
  plain: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 44, paddingVertical: 4 },
  plainTitle: { fontSize: 15, lineHeight: 21 },
  value: { flexShrink: 1, textAlign: "right" },
});
