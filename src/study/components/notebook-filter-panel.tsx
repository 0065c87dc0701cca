/*
 * Offers the search field, the status filters, the switch for due notes and the reset above the
 * notes. It keeps no state: each value is read from the given choice and each change goes back
 * through its setters.
 */
import { StyleSheet, View } from "react-native";
import { NotebookStatusFilters } from "@/notebook/notebook-status-filters";
import { Input } from "@/ui/input";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { tabNotes } from "../learn-tab";
import type { NotebookChoice } from "../use-notebook-choice";

export function NotebookFilterPanel({ choice }: { choice: NotebookChoice }) {
  // The open tab decides both the kind of note that the status filters work on and the hint in the
  // search field.
  const { type, search } = tabNotes[choice.tab];
  // The field is bound to the choice's own search text, whereas the status filters get the search
  // from its query. The two are separate values, so keep each where it is.
  return (
    <View style={styles.panel}>
      <Input
        placeholder={search}
        autoCapitalize="none"
        autoCorrect={false}
        value={choice.search}
        onChangeText={choice.setSearch}
      />
      <SideBySide>
        <NotebookStatusFilters
          type={type}
          search={choice.query.search}
          selected={choice.statuses}
          onChange={choice.setStatuses}
        />
        <Pill label="仅待复习" active={choice.reviewDue} onPress={choice.toggleReviewDue} />
        <Pill label="重置筛选" onPress={choice.reset} />
      </SideBySide>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 12 },
});
