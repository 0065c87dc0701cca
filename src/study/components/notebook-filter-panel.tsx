import { StyleSheet, View } from "react-native";
import { NotebookStatusFilters } from "@/notebook/notebook-status-filters";
import { Input } from "@/ui/input";
import { Pill } from "@/ui/pill";
import { tabNotes } from "../learn-tab";
import type { NotebookChoice } from "../use-notebook-choice";

export function NotebookFilterPanel({ choice }: { choice: NotebookChoice }) {
  const { type, search } = tabNotes[choice.tab];
  return (
    <View style={styles.panel}>
      <Input
        placeholder={search}
        autoCapitalize="none"
        value={choice.search}
        onChangeText={choice.setSearch}
      />
      <View style={styles.chips}>
        <NotebookStatusFilters
          type={type}
          search={choice.query.search}
          selected={choice.statuses}
          onChange={choice.setStatuses}
        />
        <Pill label="仅待复习" active={choice.reviewDue} onPress={choice.toggleReviewDue} />
        <Pill label="重置筛选" onPress={choice.reset} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 12 },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
