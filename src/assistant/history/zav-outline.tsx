/*
 * Lists the learner's questions in a conversation, to jump to one or to mark it. The questions
 * come from the messages passed in and the marks from the bookmarks query; one set built from the
 * marks both filters the rows and labels their pills. Marking goes through a mutation that updates
 * the query's cache, which brings the new mark back to the rows.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { DataState } from "@/ui/data-state";
import { FullScreenPage } from "@/ui/full-screen-page";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { messageText } from "../conversation/message-text";
import type { ZavMessage } from "../records/messages";
import { bookmarksQuery, useBookmarkChange } from "./bookmarks";
import { PageList } from "./components/page-list";

/**
 * The const assertion keeps the values literal, so the type Filter below is "all" or "marked" and
 * follows any entry added here.
 */
const filters = [
  { value: "all", label: "全部问题" },
  { value: "marked", label: "书签" },
] as const;
type Filter = (typeof filters)[number]["value"];

type ZavOutlineProps = {
  userId?: string;
  sessionId?: string;
  messages: ZavMessage[];
  allowBookmark: boolean;
  onJump: (messageId: string) => void;
  onClose: () => void;
};

/** The learner's questions, to find the way in a long conversation. */
export function ZavOutline(props: ZavOutlineProps) {
  const { userId, sessionId, messages, allowBookmark, onJump, onClose } = props;
  const [filter, setFilter] = useState<Filter>("all");
  const bookmarks = useQuery(bookmarksQuery(userId, sessionId));
  const change = useBookmarkChange(userId, sessionId);
  // Empty until the bookmarks have come, so the choice of marked questions has no rows then, and
  // the text for an empty list says that they are loading.
  const marked = new Set(bookmarks.data?.map(({ messageId }) => messageId));
  // With questions 1 and 3, an answer 2 and a mark on 3, "all" gives 1 and 3, and "marked" gives
  // 3.
  const questions = messages.filter(
    ({ role, id }) => role === "user" && (filter === "all" || marked.has(id)),
  );
  // A pill sends the opposite of the mark it shows, so it must wait until the marks are known. The
  // lock holds for all rows while one change runs.
  const isLocked = !allowBookmark || !bookmarks.data || bookmarks.isError || change.isPending;

  // The retry after a failed save repeats the variables of the last call: the same message and the
  // same wanted state.
  const header = (
    <View style={styles.header}>
      <SegmentedControl label="对话目录" options={filters} value={filter} onChange={setFilter} />
      {bookmarks.isError && <DataState title="书签加载失败" onRetry={() => void bookmarks.refetch()} />}
      {change.isError && (
        <DataState title="书签保存失败" onRetry={() => change.variables && change.mutate(change.variables)} />
      )}
    </View>
  );
  // False after a failure, where the header already speaks; it is turned into null for the list
  // below.
  const empty = !bookmarks.isError && (
    <Text tone="muted">{bookmarks.data ? "还没有书签" : "正在加载书签…"}</Text>
  );
  return (
    <FullScreenPage title="对话目录" closeLabel="关闭目录" closesByIcon scrolls={false} onClose={onClose}>
      <PageList
        listKey={filter}
        data={questions}
        renderItem={({ item }) => (
          <Question
            message={item}
            isMarked={marked.has(item.id)}
            isLocked={isLocked}
            onJump={onJump}
            onMark={userId && sessionId ? change.mutate : undefined}
          />
        )}
        ListHeaderComponent={header}
        ListEmptyComponent={empty || null}
      />
    </FullScreenPage>
  );
}

type QuestionProps = {
  message: ZavMessage;
  isMarked: boolean;
  isLocked: boolean;
  onJump: (messageId: string) => void;
  /** Absent where nothing can be marked: the conversation is not saved yet. */
  onMark?: (change: { messageId: string; saved: boolean }) => void;
};

function Question({ message, isMarked, isLocked, onJump, onMark }: QuestionProps) {
  // Runs of white space become one space, so the three lines of a row aren't spent on blank ones:
  // "a\n\n b" turns into "a b". A message without text gives "", and the fixed label shown instead
  // is the one text here that is localized.
  const text = messageText(message).replace(/\s+/g, " ").trim();
  return (
    <Surface style={styles.question}>
      <Text numberOfLines={3} localize={text === ""}>
        {text || "图片提问"}
      </Text>
      <SideBySide>
        <Pill label="跳转到此处" onPress={() => onJump(message.id)} />
        {onMark && (
          <Pill
            label={isMarked ? "移除书签" : "添加书签"}
            active={isMarked}
            disabled={isLocked}
            onPress={() => onMark({ messageId: message.id, saved: !isMarked })}
          />
        )}
      </SideBySide>
    </Surface>
  );
}

const styles = StyleSheet.create({
  header: { gap: 12, paddingBottom: 16 },
  question: { gap: 10 },
});
