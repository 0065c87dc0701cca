import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";

export type PlaybackNotice = {
  text: string;
  shown: boolean;
  /** Read out at once; the others wait their turn. */
  urgent?: boolean;
  retry?: { label: string; run: () => void };
};

/** What is missing around the subtitles. Playback goes on in every case. */
export function PlaybackNotices({ notices }: { notices: PlaybackNotice[] }) {
  const kit = useMobileStyles();
  return notices
    .filter(({ shown }) => shown)
    .map(({ text, urgent, retry }) => (
      <View key={text} style={styles.notice}>
        <Text
          accessibilityRole={urgent ? "alert" : undefined}
          accessibilityLiveRegion={urgent ? undefined : "polite"}
          style={[kit.meta, styles.text]}
        >
          {text}
        </Text>
        {retry && <Pill label={retry.label} onPress={retry.run} />}
      </View>
    ));
}

const styles = StyleSheet.create({
  notice: { flexDirection: "row", alignItems: "center", gap: 10, paddingHorizontal: 22, paddingVertical: 4 },
  text: { flex: 1 },
});
