/*
 * Draws the page on which memories are looked through and deleted, all from the one memory object
 * it is handed. Two tabs share a list, and the chosen tab decides its data. Deleting takes two
 * steps: a row or the clear button stores the change as the confirmation, and the dialog at the
 * end of the page reads it and sends it as a mutation. Success empties the confirmation in the
 * hook, which closes the dialog; a failure leaves it open with an error line.
 */
import { FlashList } from "@shopify/flash-list";
import Bookmark from "lucide-react-native/icons/bookmark";
import MessagesSquare from "lucide-react-native/icons/messages-square";
import Trash2 from "lucide-react-native/icons/trash-2";
import { type PropsWithChildren, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { FailureLine } from "@/ui/failure-line";
import { spacing, useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { Shield } from "@/ui/shield";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { changeFailed, getMemoryDeletionCopy } from "./memory-copy";
import type { ZavMemoryChange, ZavMemoryClaim, ZavMemoryEvent } from "./memory-records";
import { MemoryRow } from "./memory-row";
import type { ZavMemory } from "./use-zav-memory";

/** The server keeps no more. */
const claimLimit = 200;

type Tab = "goals" | "discussions";

/**
 * The id alone will do as a key, because the list holds either claims or events, not both at once.
 */
const keyOf = ({ id }: { id: string }) => id;
/**
 * Declared outside the component so that the list gets the same separator type on each render and
 * need not mount the gaps again.
 */
const Gap = () => <View style={styles.gap} />;

type MemoryManagerProps = PropsWithChildren<{ memory: ZavMemory }>;

/** Goals, preferences and summaries, each with what was said, and ways to correct or delete them. */
export function MemoryManager({ memory, children }: MemoryManagerProps) {
  const copy = useZavCopy();
  const [tab, setTab] = useState<Tab>("goals");
  const { bottom } = useSafeAreaInsets();
  const { colors } = useThemeColors();
  const { list, claims, events, mutation } = memory;
  // Claims are complete with the first page, whereas events grow as further pages are loaded.
  const items: (ZavMemoryClaim | ZavMemoryEvent)[] = tab === "goals" ? claims : events;
  // Clears the outcome of the previous change first; otherwise its error would greet the learner
  // in a dialog where nothing has been tried yet.
  const ask = (change: ZavMemoryChange) => {
    mutation.reset();
    memory.confirm(change);
  };
  // The count of events covers just the loaded pages, so a plus marks that more exist: 20 loaded
  // with another page to come reads "20+".
  const tabs = [
    { value: "goals", label: `${copy("目标与偏好")} · ${claims.length}` },
    {
      value: "discussions",
      label: `${copy("讨论摘要")} · ${events.length}${list.hasNextPage ? "+" : ""}`,
    },
  ] as const;
  // The key ties the list to its tab, so switching mounts a new one and the scroll position of the
  // other tab is not carried over. Until data has arrived, an empty filler takes the list's place,
  // and the tabs and the clear button stay away.
  return (
    <View style={styles.fill}>
      <View style={styles.top}>
        {children}
        {list.data && (
          <SegmentedControl
            variant="underline"
            label="记忆分类"
            localize={false}
            options={tabs}
            value={tab}
            onChange={setTab}
          />
        )}
      </View>
      {list.data ? (
        <FlashList
          key={tab}
          data={items}
          keyExtractor={keyOf}
          renderItem={({ item }) => <MemoryRow item={item} memory={memory} onDelete={ask} />}
          ItemSeparatorComponent={Gap}
          ListHeaderComponent={
            tab === "goals" && claims.length >= claimLimit ? (
              <Text size="sm" tone="danger" style={styles.limit}>
                已达到 200 项上限，请删除不再需要的目标或偏好。
              </Text>
            ) : null
          }
          ListEmptyComponent={<Nothing tab={tab} />}
          ListFooterComponent={tab === "discussions" ? <MoreSummaries list={list} /> : null}
          contentContainerStyle={styles.list}
        />
      ) : (
        <View style={styles.fill} />
      )}
      {list.data && (
        <View style={[styles.bar, { paddingBottom: 10 + bottom, borderColor: colors.border }]}>
          <Pill
            label="清空全部记忆"
            icon={<Trash2 size={15} color={colors.mutedForeground} aria-hidden />}
            disabled={mutation.isPending}
            onPress={() => ask({ type: "clear" })}
          />
        </View>
      )}
      <Deletion memory={memory} />
    </View>
  );
}

/**
 * Fills the list when the chosen tab has no items. It is rendered inside the list, which exists
 * only once data is there, so it does not appear during the first load.
 */
function Nothing({ tab }: { tab: Tab }) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  const isGoals = tab === "goals";
  const Icon = isGoals ? Bookmark : MessagesSquare;
  return (
    <View style={kit.dataState}>
      <Icon size={24} color={colors.mutedForeground} aria-hidden />
      <Text style={[kit.cardTitle, styles.centred]}>{isGoals ? "还没有目标或偏好" : "还没有讨论摘要"}</Text>
      <Text style={kit.dataStateDetail}>
        {isGoals
          ? "当你在对话里说出学习目标或希望 Zav 怎样帮你，相关记忆会显示在这里。"
          : "Zav 保存的对话要点会显示在这里。"}
      </Text>
    </View>
  );
}

/**
 * Sits below the summaries and reports a failed further page separately, so the summaries already
 * loaded remain readable above the message.
 */
const MoreSummaries = ({ list }: Pick<ZavMemory, "list">) => (
  <View style={styles.more}>
    <FailureLine error={list.isFetchNextPageError} text="更多摘要加载失败，请重试。" />
    <LoadMore list={list} more="加载更多" loading="正在加载…" failed="加载更多" />
  </View>
);

/** Asks before something is forgotten for good. */
function Deletion({ memory: { confirmation, confirm, mutation } }: { memory: ZavMemory }) {
  // The hook has to run before the early return below, since React needs the same hooks in the
  // same order on each render.
  const copy = useZavCopy();
  // Just closed, the dialog bares the row behind it.
  if (!confirmation) return <Shield />;
  // Title and description follow from the type of the stored change, and confirming sends that
  // same object, so what is described is what is sent.
  const { title, description } = getMemoryDeletionCopy(confirmation, copy);
  return (
    <ConfirmationDialog
      destructive
      title={title}
      confirmLabel="确认删除"
      pending={mutation.isPending}
      onClose={() => confirm(undefined)}
      onConfirm={() => mutation.mutate(confirmation)}
    >
      <Text>{description}</Text>
      <FailureLine error={mutation.error} text={copy(...changeFailed)} />
    </ConfirmationDialog>
  );
}

/**
 * The bar's bottom padding is set where it is drawn, as it depends on the device: an inset of 34
 * gives 10 + 34 = 44.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  top: { gap: 12, paddingHorizontal: spacing.gutter, paddingBottom: 12 },
  list: { paddingHorizontal: spacing.gutter, paddingBottom: 16 },
  limit: { paddingBottom: 12 },
  centred: { textAlign: "center" },
  gap: { height: 10 },
  more: { gap: 8, paddingTop: 8 },
  bar: {
    flexDirection: "row",
    justifyContent: "center",
    paddingTop: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
