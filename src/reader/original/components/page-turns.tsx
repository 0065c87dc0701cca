import Undo from "lucide-react-native/icons/undo-2";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { fillCopy } from "@/i18n/fill-copy";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { ZavPill } from "@/ui/zav-pill";
import type { OriginalReaderLocation } from "../reading-session";

type PageTurnsProps = {
  location: OriginalReaderLocation | undefined;
  chapters: number;
  disabled: boolean;
  /** The screen waits for the place to be saved before it closes. */
  isLeaving: boolean;
  /** Absent in a build without the assistant. */
  onAsk?: () => void;
  onTurn: (direction: "previous" | "next") => void;
  /** Present after a link of the book was followed. */
  onReturn: (() => void) | undefined;
};

/** How far into the book the reader is, between the ways back and on. */
export function PageTurns(props: PageTurnsProps) {
  const { location, chapters, disabled, isLeaving, onAsk, onTurn, onReturn } = props;
  const insets = useSafeAreaInsets();
  const kit = useMobileStyles();
  const place = location
    ? fillCopy("原书模式 · {chapter} / {chapters} · {percent}", {
        chapter: location.index + 1,
        chapters,
        percent: Math.round(location.fraction * 100),
      })
    : "原书模式";
  return (
    <View style={[styles.turns, { paddingBottom: Math.max(10, insets.bottom) }]}>
      <Pill label="上一页" disabled={disabled} onPress={() => onTurn("previous")} />
      <View style={styles.middle}>
        {onAsk && (
          <View>
            <ZavPill onPress={onAsk} />
          </View>
        )}
        <Text numberOfLines={2} style={[kit.meta, styles.progress]}>
          {isLeaving ? "正在保存阅读位置…" : place}
        </Text>
      </View>
      {onReturn && (
        <View style={styles.wayBack}>
          <IconButton variant="player" Icon={Undo} label="回到刚才的位置" onPress={onReturn} />
        </View>
      )}
      <Pill label="下一页" disabled={disabled} onPress={() => onTurn("next")} />
    </View>
  );
}

const styles = StyleSheet.create({
  turns: { flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 16, paddingTop: 8 },
  // Takes no room from the book, whose pages would be laid out anew.
  wayBack: { marginVertical: -8 },
  middle: { flex: 1, alignItems: "center", gap: 4 },
  progress: { textAlign: "center", fontVariant: ["tabular-nums"] },
});
