/*
 * Fills the place of missing content with a skeleton while loading, otherwise with a centred
 * title, an optional detail and a retry button. Passing onRetry is what marks a failure; without
 * it the state counts as merely empty. A failure is also reported to the surrounding page, which
 * can repeat it once this place is scrolled past.
 */
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { View } from "react-native";
import { useFailureInSight } from "./failures-in-sight";
import { IconButton } from "./icon-button";
import { useMobileStyles } from "./kit-styles";
import { LoadingSkeleton, type SkeletonLayout } from "./skeleton";
import { Text } from "./text";
import { useThemeColors } from "./theme";
import { darkColors } from "./theme-colors";

type DataStateProps = {
  loading?: boolean;
  skeleton?: SkeletonLayout;
  /** While loading it is only read aloud. */
  title: string;
  detail?: string;
  onRetry?: () => void;
  /** Drawn dark whatever the theme. */
  dark?: boolean;
};

/** What a screen shows while it has nothing to show: it is loading, empty or failed. */
export function DataState({
  loading = false,
  skeleton,
  title,
  detail,
  onRetry,
  dark = false,
}: DataStateProps) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  // Stands before the early return because hooks must run in the same order on each render.
  // Without a title nothing is reported, so a retry that sets loading withdraws the failure until
  // it ends.
  const place = useFailureInSight(onRetry && !loading ? title : undefined, onRetry);
  if (loading) return <LoadingSkeleton label={title} layout={skeleton} dark={dark} />;
  return (
    <View ref={place} collapsable={false} style={styles.dataState}>
      {onRetry && (
        <IconButton
          Icon={RefreshCw}
          label="重试"
          color={(dark ? darkColors : colors).foreground}
          onPress={onRetry}
        />
      )}
      <Text style={[styles.cardTitle, { textAlign: "center" }, dark && styles.dataStateTitleDark]}>
        {title}
      </Text>
      {detail && <Text style={[styles.dataStateDetail, dark && styles.dataStateDetailDark]}>{detail}</Text>}
    </View>
  );
}
