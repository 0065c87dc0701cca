/*
 * Stacks the notices that apply to a text: a load error, a search hit, and a conflict of reading
 * places. The first two come straight from props, while the last listens to the session and can
 * appear at any time without new data. All share one look, and without anything to tell nothing is
 * drawn.
 */
import { type StyleProp, StyleSheet, type TextStyle } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useStore } from "@/platform/use-store";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { subscribeReaderProgressConflict } from "@/progress/reader-conflicts";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { MobileReaderData } from "../records/reader-data";

type ReaderNoticesProps = {
  data: MobileReaderData;
  session: ReaderProgressSession;
  /** What a search found on this page. */
  excerpt?: string;
};

/** What is missing around the text, which can be read all the same. */
export function ReaderNotices({ data, session, excerpt }: ReaderNoticesProps) {
  const { accents } = useThemeColors();
  const look = [styles.notice, { backgroundColor: accents.accentSurface }];
  // Just one message is shown: a translation error hides a cue error.
  const missing = data.translationError ?? data.cueError;
  return (
    <>
      {missing && (
        <Text selectable style={look}>
          {missing}
        </Text>
      )}
      {excerpt && (
        <Text numberOfLines={1} style={look}>
          {fillCopy("搜索命中：{excerpt}", { excerpt })}
        </Text>
      )}
      <ReaderProgressConflictNotice session={session} style={look} />
    </>
  );
}

type ConflictNoticeProps = { session: ReaderProgressSession; style?: StyleProp<TextStyle> };

/** Says that places are no longer saved, since another device was read on. */
export function ReaderProgressConflictNotice({ session, style }: ConflictNoticeProps) {
  const conflicted = useStore({
    // The flag lives on the session object, outside React's state, so a change is seen only when
    // the subscription calls the listener. An unset flag counts as no conflict.
    getState: () => session.conflicted === true,
    subscribe: (listener) => subscribeReaderProgressConflict(session, listener),
  });
  // Stands after `useStore`, since hooks must run in every render.
  if (!conflicted) return null;
  return (
    <Text accessibilityRole="alert" style={style}>
      阅读位置已在其他设备更新。重新打开文档可从云端位置继续。
    </Text>
  );
}

const styles = StyleSheet.create({
  notice: { fontSize: 13, lineHeight: 19, paddingHorizontal: 22, paddingVertical: 8 },
});
