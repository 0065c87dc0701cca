import { useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { OpenMaterial } from "../tasks/components/open-material";
import { type ImportTask, knownImportId } from "../tasks/import-tasks";

type KnownImportProps = {
  kind: ImportTask["kind"];
  /** What the server answered to the latest submission. */
  answer: unknown;
  /** Those that are listed on the screen. */
  tasks: readonly ImportTask[];
};

/** Says so when the server had the material already, and leads there: nothing new appears in the list. */
export function KnownImport({ kind, answer, tasks }: KnownImportProps) {
  const router = useRouter();
  const id = knownImportId(answer);
  if (id === undefined) return null;
  const task = tasks.find((candidate) => candidate.kind === kind && candidate.id === id);
  return (
    <View style={styles.notice}>
      <Text accessibilityLiveRegion="polite" size="sm" style={styles.text}>
        你已经导入过这份资料，这次没有重复导入。
      </Text>
      {task ? (
        <OpenMaterial {...task} />
      ) : (
        <Pill label="我的内容" onPress={() => router.navigate("/managed-content")} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 10 },
  text: { flexShrink: 1 },
});
