/*
 * Shows the wordbook that is being studied with its progress, or a way to choose one.
 * `CurrentWordbook` owns the query and decides between loading, failure and result; `Wordbook`
 * draws the result. Data that has been loaded once stays on show through later failures, with a
 * notice above it.
 */
import { useRouter } from "expo-router";
import BookOpen from "lucide-react-native/icons/book-open";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { localizedWordbookCopy } from "@/model/wordbook-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import type { MobileWordbookOption } from "@/server/data/wordbook-records";
import { useMobileWordbookSettingsQuery } from "@/server/data/wordbooks";
import { DataState } from "@/ui/data-state";
import { SectionHeader } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { ProgressBar } from "@/ui/progress-bar";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

export function CurrentWordbook() {
  // `data` and `isError` can be set together, since a failed refetch keeps the last data. That is
  // why `data` is tested before `isPending`: the full failure message is left for the case where
  // nothing was ever loaded.
  const { data, isError, isPending, refetch } = useMobileWordbookSettingsQuery();
  useStudyRefresh(refetch);
  // The wrapper keeps any argument of the callback from reaching `refetch` as its options.
  const retry = () => void refetch();
  return (
    <>
      <SectionHeader title="正在学的词书" href="/wordbook-settings" actionLabel="切换" />
      {data && isError && (
        <DataState title="词书更新失败" detail="已保留上次词书信息，请重试。" onRetry={retry} />
      )}
      {data ? (
        <Wordbook wordbook={data.wordbooks.find(({ selected }) => selected)} />
      ) : isPending ? (
        <View style={styles.loading}>
          <DataState loading skeleton="compact" title="正在加载词书" />
        </View>
      ) : (
        <DataState title="词书加载失败" detail="请检查网络和登录状态。" onRetry={retry} />
      )}
    </>
  );
}

/**
 * `undefined` means that the settings have loaded but no wordbook is marked as selected; loading
 * and failure never get here. If several were marked, `find` would have passed on the first.
 */
function Wordbook({ wordbook }: { wordbook: MobileWordbookOption | undefined }) {
  const kit = useMobileStyles();
  const router = useRouter();
  const language = useInterfaceLanguage();
  const { colors } = useThemeColors();
  const icon = <BookOpen size={26} color={colors.mutedForeground} aria-hidden />;
  if (!wordbook)
    return (
      <Surface>
        <View style={kit.rowMain}>
          {icon}
          <View style={kit.rowCopy}>
            <Text style={kit.cardTitle}>未选择词书</Text>
            <Text style={kit.meta}>选择一本词书后开始学习</Text>
          </View>
        </View>
        <Pill label="词书设置" onPress={() => router.navigate("/wordbook-settings")} />
      </Surface>
    );
  // `label` is the fallback for a `key` without copy in the interface language. With `learned` 120
  // and `total` 3000 the line below says 120 / 3000; `progress` is taken from the record and not
  // worked out from these two.
  const { key, label, learned, total, progress } = wordbook;
  return (
    <Surface>
      <View style={kit.rowMain}>
        {icon}
        <View style={kit.rowCopy}>
          <Text localize={false} style={kit.cardTitle}>
            {localizedWordbookCopy(key, language)?.label ?? label}
          </Text>
          <Text style={kit.meta}>{fillCopy("已学习 {learned} / {total} 词", { learned, total })}</Text>
          <ProgressBar value={progress} />
        </View>
      </View>
      <Pill label="学习新词 →" onPress={() => router.navigate("/learn-card")} />
    </Surface>
  );
}

// As high as the wordbook, or what stands below would move away from the finger.
const styles = StyleSheet.create({ loading: { minHeight: 128 } });
