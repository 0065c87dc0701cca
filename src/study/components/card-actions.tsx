import { StyleSheet, View } from "react-native";
import { Button } from "@/ui/button";
import { Text } from "@/ui/text";
import { useSettled } from "@/ui/use-settled";
import type { ReviewQueueCard } from "../review-records";

type CardActionsProps = {
  item: ReviewQueueCard;
  /** Under a centred prompt. */
  centered: boolean;
  disabled: boolean;
  onSkip: () => void;
  onMaster: () => void;
};

/** What can be done with a card other than rating it. */
export function CardActions({ item, centered, disabled, onSkip, onMaster }: CardActionsProps) {
  // The next card has the same buttons in the same place: a double press is meant for one card.
  const pointerEvents = useSettled() ? "auto" : "none";
  return (
    <View style={[styles.row, centered && styles.centered, { pointerEvents }]}>
      {item.learningStatus === "learning" && <Action label="今天跳过" disabled={disabled} onPress={onSkip} />}
      <Action label="标记掌握" disabled={disabled} onPress={onMaster} />
    </View>
  );
}

const Action = ({ label, ...rest }: { label: string; disabled: boolean; onPress: () => void }) => (
  <Button variant="ghost" size="sm" {...rest}>
    <Text size="sm" tone="muted" style={styles.label}>
      {label}
    </Text>
  </Button>
);

const styles = StyleSheet.create({
  // The labels, not their touch areas, stand on the card's edge.
  row: { flexDirection: "row", flexWrap: "wrap", marginHorizontal: -12 },
  centered: { justifyContent: "center" },
  label: { fontSize: 13, fontWeight: "600" },
});
