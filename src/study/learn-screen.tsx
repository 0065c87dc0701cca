/*
 * Draws the learning tab as one scrolling list of notes, with everything above the notes placed in
 * the list's header. The notebook choice holds the current tab and filters, and its query decides
 * which notes are fetched. Tab presses and the filter panel change that choice, which leads to a
 * new query; the fetched pages are flattened into rows, and nearing the end of the list asks for
 * more. The calendar and plan at the top read their data apart from the notes.
 */
import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import BookOpen from "lucide-react-native/icons/book-open";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import type { MobileNoteItem } from "@/notebook/note-records";
import { useMobileNotesQuery } from "@/notebook/notes";
import { flattenMobilePages } from "@/server/cache/paging";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { Header } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { spacing, useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { usePageEnd } from "@/ui/page-edges";
import { ScrollerKeyboardView } from "@/ui/scroller-keyboard-view";
import { SegmentedTabList } from "@/ui/segmented-control";
import { Tabs } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { useKeptPlace } from "@/ui/use-kept-place";
import { useLoadOnScroll } from "@/ui/use-load-on-scroll";
import { LearningCalendar } from "./components/learning-calendar";
import { NoteRow } from "./components/note-row";
import { NotebookFilterPanel } from "./components/notebook-filter-panel";
import { EmptyNotebook, NotebookFooter, StaleNotebook } from "./components/notebook-states";
import { mobileLearnTab } from "./learn-tab";
import { StudyPlanCard } from "./study-plan-card";
import { useNotebookChoice } from "./use-notebook-choice";

/**
 * Each value has to be a name that mobileLearnTab knows; a press on any other would be ignored by
 * chooseTab.
 */
const tabs = [
  { value: "vocabulary", label: "单词" },
  { value: "phrases", label: "短语" },
  { value: "sentences", label: "句子" },
];

/**
 * Defined outside the screen, as is Gap, so that the list gets the same function on every render
 * and not a new one each time.
 */
const renderNote = ({ item }: { item: MobileNoteItem }) => <NoteRow note={item} />;
const Gap = () => <View style={styles.gap} />;

/** The learning tab: the week, today's plan and the notebook. */
export function LearnScreen() {
  const kit = useMobileStyles();
  const paddingBottom = usePageEnd();
  const choice = useNotebookChoice();
  // Governs only whether the panel is mounted. The filters themselves belong to the choice held by
  // this screen, which is passed into the panel.
  const [filtersOpen, setFiltersOpen] = useState(false);
  const notes = useMobileNotesQuery(choice.query);
  const loadMore = useLoadOnScroll(notes);
  const place = useKeptPlace<MobileNoteItem>();

  const chooseTab = (value: string) => {
    const tab = mobileLearnTab(value);
    // mobileLearnTab answers "overview" for a name it does not know, and that is no tab of notes.
    // So "phrases" goes through, while an unknown value leaves the choice as it was; the check
    // also narrows the type for choice.chooseTab.
    if (tab !== "overview") choice.chooseTab(tab);
  };

  // Built as an element, not as a component declared in here: a new component type on each render
  // would make React remount the header and lose the state inside it.
  const header = (
    <View style={styles.header}>
      <Overview />
      <View style={styles.row}>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          我的笔记本
        </Text>
        <IconButton
          Icon={SlidersHorizontal}
          label="筛选笔记"
          active={filtersOpen}
          aria-expanded={filtersOpen}
          onPress={() => setFiltersOpen(!filtersOpen)}
        />
      </View>
      <Tabs value={choice.tab} onValueChange={chooseTab}>
        <SegmentedTabList label="我的笔记本" variant="underline" options={tabs} value={choice.tab} />
      </Tabs>
      {filtersOpen && <NotebookFilterPanel choice={choice} />}
      <StaleNotebook query={notes} />
    </View>
  );
  // The kept place is spread first, so the props written after it win if a name occurs in both.
  // The threshold is a share of the visible height: in a list 800 high, loadMore is called once
  // the end is within 320.
  return (
    <PageFrame>
      <ScrollerKeyboardView style={styles.area}>
        <FlashList
          {...place}
          automaticallyAdjustKeyboardInsets
          data={flattenMobilePages(notes.data?.pages)}
          keyExtractor={notes.keyOf}
          renderItem={renderNote}
          ItemSeparatorComponent={Gap}
          ListHeaderComponent={header}
          ListEmptyComponent={<EmptyNotebook query={notes} filtered={choice.filtered} />}
          ListFooterComponent={<NotebookFooter query={notes} />}
          contentContainerStyle={[styles.content, { paddingBottom }]}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="on-drag"
          onViewableItemsChanged={notes.onSeen}
          onEndReached={loadMore}
          onEndReachedThreshold={0.4}
        />
      </ScrollerKeyboardView>
    </PageFrame>
  );
}

/**
 * Being a component of its own, it subscribes to the preferences itself, so their arrival does not
 * make the whole screen and its list render again.
 */
function Overview() {
  const router = useRouter();
  const preferences = useMobileLearningPreferencesQuery();
  useStudyRefresh(preferences.refetch);
  // The calendar appears only once the preferences have loaded and ask for it; until then the plan
  // card stands alone.
  return (
    <>
      <Header
        title="学习"
        action={
          <View style={styles.row}>
            <IconButton Icon={BookOpen} label="英语词典" onPress={() => router.navigate("/dictionary")} />
            <IconButton
              Icon={SlidersHorizontal}
              label="学习偏好"
              onPress={() => router.navigate("/preferences")}
            />
          </View>
        }
      />
      <View style={styles.overview}>
        {preferences.data?.showLearningCalendar && <LearningCalendar />}
        <StudyPlanCard showDetails={false} />
      </View>
    </>
  );
}

/**
 * The list may grow to the wide page width, while the calendar and plan stay centred within the
 * narrower one.
 */
const styles = StyleSheet.create({
  area: { flex: 1, width: "100%", maxWidth: adaptiveLayout.widePageWidth, alignSelf: "center" },
  content: { paddingTop: 4, paddingHorizontal: spacing.gutter },
  header: { gap: 16, paddingBottom: 16 },
  overview: { gap: 16, width: "100%", maxWidth: adaptiveLayout.pageWidth, alignSelf: "center" },
  row: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 8 },
  gap: { height: 10 },
});
