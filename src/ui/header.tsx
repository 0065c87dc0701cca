import type { Href } from "expo-router";
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import type { ReactNode } from "react";
import { View } from "react-native";
import { IconButton } from "./icon-button";
import { useMobileStyles } from "./kit-styles";
import { PressableLink } from "./pressable-link";
import { Text } from "./text";
import { useThemeColors } from "./theme";
import { useIosWindowControlsInset } from "./window-controls";

type HeaderProps = {
  /** Usually absent: `onBack` draws the back button. */
  leading?: ReactNode;
  onBack?: () => void;
  /** Chinese copy for the back button, where it can say more than "back". */
  backLabel?: string;
  title: string;
  /** False when the title is a learner's own, such as a collection's name. */
  localize?: boolean;
  action?: ReactNode;
};

/** The back arrow stands in a wider, invisible circle; this puts the arrow itself on the content's edge. */
const arrowInset = -10;

/** The top row of a screen. */
export function Header({ leading, onBack, backLabel = "返回", title, localize, action }: HeaderProps) {
  const styles = useMobileStyles();
  const start = leading ?? (onBack && <IconButton Icon={ArrowLeft} label={backLabel} onPress={onBack} />);
  return (
    <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
      {start && <View style={{ marginLeft: arrowInset }}>{start}</View>}
      <View style={styles.headerCopy}>
        <Text accessibilityRole="header" localize={localize} style={styles.title}>
          {title}
        </Text>
      </View>
      {action}
    </View>
  );
}

type SectionHeaderProps = {
  title: string;
  subtitle?: string;
  /** Without it no action is drawn. */
  href?: Href;
  actionLabel?: string;
};

export function SectionHeader({ title, subtitle, href, actionLabel = "更多" }: SectionHeaderProps) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  return (
    <View style={styles.sectionHeader}>
      <View style={styles.sectionCopy}>
        <Text accessibilityRole="header" aria-level={2} style={styles.sectionTitle}>
          {title}
        </Text>
        {subtitle && <Text style={styles.meta}>{subtitle}</Text>}
      </View>
      {href && (
        <PressableLink href={href} style={styles.sectionAction}>
          <Text style={styles.sectionActionText}>{actionLabel}</Text>
          <ChevronRight size={15} color={colors.mutedForeground} aria-hidden />
        </PressableLink>
      )}
    </View>
  );
}
