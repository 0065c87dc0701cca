/*
 * Holds the pieces for picking a default page or section: a pressable choice and the line that
 * tells how saving went. The choice shows that line right below itself, for failures only.
 */
import { StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AlertText } from "@/ui/alert-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";

type DestinationChoiceProps = {
  title: string;
  selected: boolean;
  disabled: boolean;
  /** Why this one could not be saved. Said here, since the end of a long list is out of sight. */
  failure: string | undefined;
  onPress: () => void;
};

/** A page or section by its own name. */
export function DestinationChoice({ title, selected, disabled, failure, onPress }: DestinationChoiceProps) {
  const kit = useMobileStyles();
  // Passes saved as false, so a choice never announces success itself. Whoever renders the list
  // can show that once with SaveResult.
  return (
    <>
      <PressableView
        aria-pressed={selected}
        disabled={disabled}
        onPress={onPress}
        style={[kit.pill, styles.choice, selected && kit.pillActive]}
      >
        <Text localize={false} size="sm">
          {title}
        </Text>
      </PressableView>
      <SaveResult failure={failure} saved={false} />
    </>
  );
}

type SaveResultProps = { failure: string | undefined; saved: boolean };

export function SaveResult({ failure, saved }: SaveResultProps) {
  const copy = useZavCopy();
  // A failure wins over saved. The test is against undefined, so even an empty reason shows the
  // alert. Only the prefix is translated; the reason follows as it came.
  if (failure !== undefined) return <AlertText localize={false}>{copy("保存失败：") + failure}</AlertText>;
  return saved ? (
    <Text role="status" size="sm" tone="muted">
      已保存默认位置。
    </Text>
  ) : null;
}

const styles = StyleSheet.create({
  choice: { width: "100%", minHeight: 44, justifyContent: "flex-start", borderRadius: 12 },
});
