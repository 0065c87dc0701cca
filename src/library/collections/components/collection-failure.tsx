import { StyleSheet, View } from "react-native";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";

type CollectionFailureProps = { error: unknown; onRetry?: () => void };

/** One line for whatever went wrong with a list or a change; nothing without an error. */
export function CollectionFailure({ error, onRetry }: CollectionFailureProps) {
  if (!error) return null;
  return (
    <View role="alert" style={styles.failure}>
      <Text size="sm" tone="danger" style={styles.text}>
        操作失败，请重试。
      </Text>
      {onRetry && <Pill label="重试" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flexShrink: 1 },
});
