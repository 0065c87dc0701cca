import { StyleSheet, View } from "react-native";
import { useFailureInSight } from "@/ui/failures-in-sight";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";

const message = "操作失败，请重试。";

type CollectionFailureProps = { error: unknown; onRetry?: () => void };

/** One line for whatever went wrong with a list or a change; nothing without an error. */
export function CollectionFailure({ error, onRetry }: CollectionFailureProps) {
  const place = useFailureInSight(error ? message : undefined, onRetry);
  if (!error) return null;
  return (
    <View ref={place} collapsable={false} role="alert" style={styles.failure}>
      <Text size="sm" tone="danger" style={styles.text}>
        {message}
      </Text>
      {onRetry && <Pill label="重试" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flexShrink: 1 },
});
