/*
 * Shows the learner's collections as pills in a form field and hands the changed list of ids to
 * onChange. The parent owns the selection, so a failed query leaves it untouched and only offers a
 * retry.
 */
import { StyleSheet, View } from "react-native";
import type { EpisodeType } from "@/server/data/content-records";
import { FailureLine } from "@/ui/failure-line";
import { FormField } from "@/ui/form-field";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { useMobileCollectionsQuery } from "../../collections/all-collections";
import { toggleChoice } from "../../collections/selection";

type OwnCollectionsProps = {
  type: EpisodeType | null;
  chosen: readonly string[];
  disabled: boolean;
  onChange: (collectionIds: string[]) => void;
};

/** The learner's collections that an episode can stand in. */
export function OwnCollections({ type, chosen, disabled, onChange }: OwnCollectionsProps) {
  const collections = useMobileCollectionsQuery("mine");
  // Keeps collections of the episode's type and adds chosen ones of any other type, which would
  // otherwise have no pill to unselect them with. For a video, an audio collection shows only
  // while it is chosen, and its pill goes once it is unselected. Undefined until the query has
  // data, and then no pills are drawn.
  const offered = collections.data?.filter(
    (collection) => collection.type === type || chosen.includes(collection.id),
  );
  return (
    <FormField label="所属合集">
      {collections.isLoading && <LoadingSkeleton label="正在加载合集..." layout="compact" />}
      <FailureLine
        error={collections.error}
        text="合集加载失败，已有选择会保留。"
        disabled={disabled || collections.isFetching}
        onRetry={() => void collections.refetch()}
      />
      <View style={styles.row}>
        {offered?.map(({ id, title, untitled }) => (
          <Pill
            key={id}
            label={title}
            localize={untitled}
            active={chosen.includes(id)}
            disabled={disabled}
            onPress={() => onChange([...toggleChoice(chosen, id, Number.POSITIVE_INFINITY)])}
          />
        ))}
      </View>
    </FormField>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
});
