import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";

type MaterialRowProps = {
  /** Without one the learner can no longer open the material. */
  title?: string;
  /** Chinese copy. */
  action: string;
  disabled: boolean;
  onPress: () => void;
};

/** A material, and what can be done with it here. */
export function MaterialRow({ title, action, disabled, onPress }: MaterialRowProps) {
  const kit = useMobileStyles();
  return (
    <Surface style={styles.row}>
      <Text localize={title === undefined} numberOfLines={4} style={[kit.cardTitle, styles.title]}>
        {title ?? "资料不可访问"}
      </Text>
      <View style={styles.action}>
        <Pill label={action} disabled={disabled} onPress={onPress} />
      </View>
    </Surface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1 },
  action: { maxWidth: "50%" },
});
