import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

type SyncNoticeProps = {
  error: string;
  /** Absent where a second try would meet the same. */
  onRetry?: () => void;
};

/** Says that the reader's place has not reached the server. */
export function SyncNotice({ error, onRetry }: SyncNoticeProps) {
  const copy = useZavCopy();
  const { accents } = useThemeColors();
  return (
    <View style={[styles.notice, { backgroundColor: accents.accentSurface }]}>
      <Text role="alert" localize={false} style={styles.text}>
        {copy("阅读位置同步失败：") + copy(error)}
      </Text>
      {onRetry && <Pill label="重试同步" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { flexDirection: "row", alignItems: "center", gap: 10, paddingHorizontal: 16, paddingVertical: 8 },
  text: { flex: 1, fontSize: 13, lineHeight: 19 },
});
