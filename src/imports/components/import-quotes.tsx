/*
 * Shows one page of the account's import quotes with the state, price and measured size of each.
 * The page number lives in the panel and drives the query; the query's result then decides between
 * the error, loading, empty and filled views, and how far the pager may go. Each entry is drawn
 * from its quote alone. Nothing here starts, confirms or cancels an import: the panel can only
 * read, retry the reading and lead to the credits screen.
 */
import { useIsFocused, useRouter } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import type { MobileImportQuotes } from "@/server/credits/credits-records";
import { creditPageSize, useMobileImportQuotes } from "@/server/credits/queries";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { quoteText } from "../tasks/import-task-texts";

/**
 * Taken from the list's element type, so the entry and the status table follow the server's record
 * without a second definition.
 */
type Quote = MobileImportQuotes["list"][number];

/**
 * Record over the status union makes a new server status a compile error here instead of a blank
 * line in an entry.
 */
const statusLabels: Record<Quote["item"]["status"], string> = {
  measuring: "正在评估",
  quoted: "等待可用积分，到账后自动开始",
  running: "处理中",
  completed: "已完成",
  failed: "失败，不扣除积分",
  cancelled: "已取消",
};

/** What imports cost: measured, priced, and charged only when they succeed. */
export function MobileImportCreditPanel({ paused }: { paused: boolean }) {
  const kit = useMobileStyles();
  const router = useRouter();
  // Pages count from 1, as the pager and the query both receive this number unchanged.
  const [page, setPage] = useState(1);
  // The query depends on the page and on whether this screen has the focus, so turning a page or
  // leaving the screen changes what it is asked to do.
  const quotes = useMobileImportQuotes(page, useIsFocused());
  const { data, isError, isFetching, isPending } = quotes;
  // Zero stands in until a page has been read. On page 1 that keeps the pager hidden; on later
  // pages the page > 1 test below keeps it in place.
  const total = data?.total ?? 0;
  // What comes after this page is known once it has been read.
  const last = isFetching || isError ? page : Math.ceil(total / creditPageSize);
  // The order of the tests matters: once error and pending are ruled out, data is known to exist
  // and its list can be read. The pager stays outside that chain, so someone whose page 3 fails to
  // load can still go back. While a page is being fetched or has failed, last equals page and
  // offers nothing further; with 45 quotes and a page size of 20 it would then become 3.
  return (
    <Surface>
      <View style={styles.header}>
        <Text accessibilityRole="header" aria-level={2} style={[kit.cardTitle, styles.title]}>
          导入报价
        </Text>
        <Pill label="查看积分" onPress={() => router.navigate("/credits")} />
      </View>
      <Text style={kit.meta}>
        评估完成后自动开始导入，无需确认，不支持取消。成功后按报价扣除积分，失败不扣费。可在此查看已评估的报价。
      </Text>
      {paused && <AlertText>暂时无法提交新的付费任务。</AlertText>}
      {isError ? (
        <DataState title="报价加载失败" detail="请检查网络后重试。" onRetry={() => void quotes.refetch()} />
      ) : isPending ? (
        <DataState loading title="正在加载报价" detail="评估期间不扣除积分。" />
      ) : data.list.length === 0 ? (
        <Text size="sm" tone="muted">
          暂无导入记录。
        </Text>
      ) : (
        data.list.map((quote) => <QuoteEntry key={quote.item.id} quote={quote} />)
      )}
      {(total > creditPageSize || page > 1) && (
        <Pager still page={page} last={last} label={String(page)} onChange={setPage} />
      )}
    </Surface>
  );
}

/**
 * A quote may come without an operation, and then the price line is left out while the status
 * still shows.
 */
function QuoteEntry({ quote: { item, operation } }: { quote: Quote }) {
  const kit = useMobileStyles();
  // quoteText is given the language as an argument, and reading it through the hook redraws the
  // price when the language changes.
  const language = useInterfaceLanguage();
  const { label, type, status, measuredAmount } = item;
  // The label is the import's own name, not app copy, hence localize={false}. The amount is
  // compared with null rather than tested for truth, so a measured 0 is still shown. It counts
  // source words for a document and seconds for any other type.
  return (
    <View style={styles.entry}>
      <Text localize={false} numberOfLines={2} size="sm">
        {label}
      </Text>
      <Text style={kit.meta}>{statusLabels[status]}</Text>
      {operation && <Text style={kit.meta}>{quoteText(operation.quotedAmount, language)}</Text>}
      {measuredAmount !== null && (
        <Text style={kit.meta}>
          {fillCopy(type === "document" ? "{count} 个原文词" : "{count} 秒", { count: measuredAmount })}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
  title: { flexGrow: 1 },
  entry: { gap: 2 },
});
