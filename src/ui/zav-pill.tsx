/*
 * Joins the line icon to a pill, passing the press on and tinting the icon in the current scheme's
 * primary colour.
 */
import { Pill } from "./pill";
import { useThemeColors } from "./theme";
import { ZavLineIcon } from "./zav-icon";

type ZavPillProps = { label?: string; onPress: () => void };

/** A way to the assistant. */
export function ZavPill({ label = "问 Zav", onPress }: ZavPillProps) {
  const { colors } = useThemeColors();
  return <Pill icon={<ZavLineIcon size={14} color={colors.primary} />} label={label} onPress={onPress} />;
}
