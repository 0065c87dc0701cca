import { useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";
import { percentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import type { ManagedContentItem } from "@/server/data/content-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { hasFailed, processingLabel } from "../own-content";

type ProcessingLineProps = {
  processing: NonNullable<ManagedContentItem["processing"]>;
  disabled?: boolean;
};

/** What the server is doing with an item that was brought in, and the way to its import. */
export function ProcessingLine({ processing, disabled }: ProcessingLineProps) {
  const kit = useMobileStyles();
  const router = useRouter();
  const language = useInterfaceLanguage();
  return (
    <View style={styles.line}>
      <Text style={kit.meta}>{processingLabel(processing)}</Text>
      {!hasFailed(processing) && (
        <Text localize={false} style={kit.meta}>
          {percentText(processing.percent / 100, language, 0)}
        </Text>
      )}
      <Pill label="查看导入任务" disabled={disabled} onPress={() => router.navigate("/import")} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
});
