import { StyleSheet, View } from "react-native";
import { useFailureInSight } from "./failures-in-sight";
import { Pill } from "./pill";
import { Text } from "./text";

type FailureLineProps = {
  error: unknown;
  /** What failed, for the learner. */
  text?: string;
  /** The label of the button that tries again. */
  retry?: string;
  /** The retry has to wait, such as for one that is under way. */
  disabled?: boolean;
  onRetry?: () => void;
};

/** One line for what went wrong with a list or a change, beside its retry; nothing without an error. */
export function FailureLine({
  error,
  text = "操作失败，请重试。",
  retry = "重试",
  disabled,
  onRetry,
}: FailureLineProps) {
  const place = useFailureInSight(error ? text : undefined, onRetry);
  if (!error) return null;
  return (
    <View ref={place} collapsable={false} style={styles.line}>
      <Text role="alert" size="sm" tone="danger" style={styles.text}>
        {text}
      </Text>
      {onRetry && <Pill label={retry} disabled={disabled} onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flexShrink: 1 },
});
