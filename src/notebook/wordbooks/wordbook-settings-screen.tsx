/*
 * Lets the learner set how many new words come a day and choose the wordbook. The screen loads the
 * settings and shows loading or failure; `Settings` is rendered only with data in hand and saves
 * each change at once through one of two mutations. These share one busy flag and one failure
 * message. The values on display come from the settings, not from local state, so a new choice
 * appears once the settings carry it.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { isMobileNewWordBatchSize } from "@/model/wordbook-progress";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useUpdateLearningPreferencesMutation } from "@/server/data/learning-preferences";
import type { MobileWordbookSettings } from "@/server/data/wordbook-records";
import { useMobileWordbookSettingsQuery, useUpdateWordbookSelectionMutation } from "@/server/data/wordbooks";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import { DictionaryTagPreferences } from "./components/dictionary-tag-preferences";
import { WordbookRow } from "./components/wordbook-row";

/** How many new words a day, and from which wordbook. */
export function WordbookSettingsScreen() {
  // `isPending` covers the time before there is data, while `isFetching` is also true during later
  // reloads. The content then stays in place, and its count line says that it is refreshing.
  const { data, isPending, isError, isFetching, refetch } = useMobileWordbookSettingsQuery();
  useStudyRefresh(refetch);
  return (
    <Page maxWidth={adaptiveLayout.formWidth}>
      <Header title="词书设置" backLabel="返回上一页" onBack={useBack("/(tabs)/mine")} />
      {isPending ? (
        <DataState loading skeleton="list" title="正在加载词书" />
      ) : isError ? (
        <DataState title="词书加载失败" detail="请检查网络和登录状态。" onRetry={() => void refetch()} />
      ) : (
        <Settings settings={data} refreshing={isFetching} />
      )}
    </Page>
  );
}

type SettingsProps = { settings: MobileWordbookSettings; refreshing: boolean };

function Settings({ settings, refreshing }: SettingsProps) {
  const kit = useMobileStyles();
  const { batchSize, batchSizeOptions, selectedWordbookKey, wordbooks } = settings;
  // Empty means that no failure is to be shown. While there is text, the sync pill is hidden, so
  // that "已同步" does not stand beside a failed save.
  const [message, setMessage] = useState("");
  const preferences = useUpdateLearningPreferencesMutation();
  const selection = useUpdateWordbookSelectionMutation();
  // Either save blocks both controls: the size selector and the choose buttons stay disabled until
  // it is over.
  const saving = preferences.isPending || selection.isPending;

  // The control reports text, so the value is turned back into a number and checked before it is
  // sent. If the batch size is 20, choosing "20" ends here without a request, and so does a number
  // that the check refuses.
  function chooseSize(text: string) {
    const dailyNewCards = Number(text);
    if (!isMobileNewWordBatchSize(dailyNewCards) || dailyNewCards === batchSize) return;
    // Cleared before the new attempt, so that an earlier failure does not stand beside a save in
    // progress.
    setMessage("");
    // Callbacks given to `mutate` are skipped once the component is unmounted, so a save that
    // fails after the learner has left sets no message.
    preferences.mutate({ dailyNewCards }, { onError: () => setMessage("每日新词设置保存失败，请重试。") });
  }
  // Choosing the current book again sends nothing. It also leaves an earlier message standing,
  // because the comparison comes before the clearing.
  function chooseWordbook(key: string) {
    if (key === selectedWordbookKey) return;
    setMessage("");
    selection.mutate(key, { onError: () => setMessage("词书切换失败，请重试。") });
  }
  // Options and current value go through the same `String()`, so the selected segment can be found
  // by equal text. The failure line is shared by both kinds of save and sits between the daily
  // number and the wordbooks.
  return (
    <>
      <Surface emphasis>
        <View style={styles.row}>
          <View style={styles.text}>
            <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
              每日新词
            </Text>
            <Text style={kit.meta}>{fillCopy("当前每天 {count} 个", { count: batchSize })}</Text>
          </View>
          {!message && <Pill active label={saving ? "保存中" : "已同步"} />}
        </View>
        <SegmentedControl
          label="每日新词"
          options={batchSizeOptions.map((size) => ({ value: String(size), label: String(size) }))}
          value={String(batchSize)}
          disabled={saving}
          onChange={chooseSize}
        />
      </Surface>
      <DictionaryTagPreferences />
      <FailureLine error={message} text={message} />
      <View style={styles.row}>
        <Text accessibilityRole="header" aria-level={2} style={[kit.sectionTitle, styles.text]}>
          词书
        </Text>
        <Text style={kit.meta}>
          {refreshing ? "刷新中" : fillCopy("{count} 本可选", { count: wordbooks.length })}
        </Text>
      </View>
      {wordbooks.map((wordbook) => (
        <WordbookRow
          key={wordbook.key}
          wordbook={wordbook}
          saving={saving}
          onChoose={() => chooseWordbook(wordbook.key)}
        />
      ))}
      {wordbooks.length === 0 && <DataState title="暂无可用词书" detail="当前账号还没有可选择的词书。" />}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flex: 1, gap: 4 },
});
