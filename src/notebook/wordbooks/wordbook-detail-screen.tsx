/*
 * Shows the words of one wordbook in a virtualized list, whose header carries the title, the
 * selection button, the controls and the notice about stale words. The outer component reads the
 * route parameters and may redirect; the inner one holds the data hooks, so no query starts for a
 * book that this site does not show. `useWordbookWords` supplies pages, sort and filter, and a
 * single mutation saves the status changes of all cards.
 */
import { FlashList } from "@shopify/flash-list";
import { Redirect, useLocalSearchParams, useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import type { LearningStatus } from "@/model/learning-status";
import { localizedWordbookCopy } from "@/model/wordbook-copy";
import { wordbookVisibleOnSite } from "@/model/wordbooks";
import { flattenMobilePages } from "@/server/cache/paging";
import { useUpdateWordbookEntryMutation } from "@/server/data/wordbooks";
import { mobileLearnerSite } from "@/server/transport/endpoints";
import { Header } from "@/ui/header";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { usePageEnd } from "@/ui/page-edges";
import { WordbookControls } from "./components/wordbook-controls";
import { WordbookEntryCard } from "./components/wordbook-entry-card";
import { EmptyWordbook, MoreWords, StaleWords } from "./components/wordbook-list-states";
import { WordbookSelection } from "./components/wordbook-selection";
import { useWordbookWords } from "./use-wordbook-words";

/**
 * A parameter that occurs more than once in the route arrives as an array; it is treated as absent
 * instead of picking one of its values.
 */
const single = (parameter: string | string[] | undefined) =>
  typeof parameter === "string" ? parameter : undefined;
const Gap = () => <View style={styles.gap} />;

export function WordbookDetailScreen() {
  const parameters = useLocalSearchParams();
  // A missing key becomes an empty one, which skips the site check below. The screen still opens,
  // and the selection button stays disabled because it needs a key.
  const key = single(parameters.key) ?? "";
  // Exams that are held in China only have no wordbook on the global site.
  if (key && !wordbookVisibleOnSite(key, mobileLearnerSite())) return <Redirect href="/wordbook-settings" />;
  return <Words wordbookKey={key} label={single(parameters.label)} />;
}

/** The words of one wordbook, and the way from there into the notebook. */
function Words({ wordbookKey, label }: { wordbookKey: string; label: string | undefined }) {
  const router = useRouter();
  const language = useInterfaceLanguage();
  const paddingBottom = usePageEnd();
  const words = useWordbookWords(wordbookKey);
  // One mutation serves the whole list and describes its latest save. `isPending` therefore locks
  // all cards at once, and `variables.entryId` finds the one card that shows the saving or failed
  // state.
  const update = useUpdateWordbookEntryMutation();
  // The localized name wins over the label from the route. If both are missing, the header shows a
  // generic word, and that is the one case in which the title is handed over for localization.
  const title = localizedWordbookCopy(wordbookKey, language)?.label ?? label;
  const save = (entryId: string, learningStatus: LearningStatus) =>
    update.mutate({ entryId, learningStatus, wordbookKey });
  // The state of a save is not part of the entries, so the list gets it as `extraData`; without
  // that, rows could stay as they were while a save starts or fails. Header and footer are passed
  // as elements, because component functions written inline would be new on each render and
  // remount, losing state such as that of the selection mutation.
  return (
    <PageFrame>
      <View style={styles.area}>
        <FlashList
          data={flattenMobilePages(words.entries.data?.pages)}
          keyExtractor={words.entries.keyOf}
          extraData={update}
          renderItem={({ item }) => (
            <WordbookEntryCard
              entry={item}
              locked={update.isPending}
              saving={update.isPending && update.variables.entryId === item.id}
              failed={update.isError && update.variables.entryId === item.id}
              onSave={save}
            />
          )}
          ItemSeparatorComponent={Gap}
          ListHeaderComponent={
            <View style={styles.header}>
              <Header
                title={title ?? "词书"}
                localize={title === undefined}
                backLabel="返回词书设置"
                onBack={() => router.dismissTo("/wordbook-settings")}
              />
              <WordbookSelection wordbookKey={wordbookKey} settings={words.settings} />
              <WordbookControls wordbookKey={wordbookKey} words={words} />
              <StaleWords entries={words.entries} />
            </View>
          }
          ListEmptyComponent={<EmptyWordbook entries={words.entries} />}
          ListFooterComponent={<MoreWords entries={words.entries} />}
          contentContainerStyle={[styles.content, { paddingBottom }]}
          showsVerticalScrollIndicator={false}
          onViewableItemsChanged={words.entries.onSeen}
        />
      </View>
    </PageFrame>
  );
}

/**
 * On wide screens the list stops growing at `pageWidth` and stays centred.
 */
const styles = StyleSheet.create({
  area: { flex: 1, width: "100%", maxWidth: adaptiveLayout.pageWidth, alignSelf: "center" },
  content: { paddingTop: 4, paddingHorizontal: spacing.gutter },
  header: { gap: 16, paddingBottom: 16 },
  gap: { height: 10 },
});
