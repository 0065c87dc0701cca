import { View, type ViewProps } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "./kit-styles";

type ProgressBarProps = Omit<ViewProps, "children"> & {
  /** A percentage; what lies outside of 0 to 100 is drawn as the nearer end. */
  value: number;
  /** Says what advances. Chinese copy; only read aloud. */
  label?: string;
};

export function ProgressBar({ value, label = "进度", style, ...rest }: ProgressBarProps) {
  const styles = useMobileStyles();
  const copy = useZavCopy();
  const shown = Math.min(100, Math.max(0, value));
  return (
    <View
      accessible
      role="progressbar"
      aria-label={copy(label)}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(shown)}
      {...rest}
      style={[styles.progressTrack, style]}
    >
      <View style={[styles.progressFill, { width: `${shown}%` }]} />
    </View>
  );
}
