import type { Href } from "expo-router";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "./kit-styles";
import { PressableLink } from "./pressable-link";
import { Text } from "./text";
import { useThemeColors } from "./theme";

type SettingsLinkProps = { href: Href; title: string; detail?: string; icon?: ReactNode };

/** A card-like row that leads to a further settings screen. */
export function SettingsLink({ href, title, detail, icon }: SettingsLinkProps) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  return (
    <PressableLink href={href} accessibilityRole="button" style={[kit.surface, styles.link]}>
      {icon}
      <View style={kit.rowCopy}>
        <Text style={kit.cardTitle}>{title}</Text>
        {detail && <Text style={kit.meta}>{detail}</Text>}
      </View>
      <ChevronRight size={18} color={colors.mutedForeground} aria-hidden />
    </PressableLink>
  );
}

const styles = StyleSheet.create({ link: { flexDirection: "row", alignItems: "center", minHeight: 64 } });
