import { type ReactElement, useLayoutEffect, useMemo, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useStore } from "@/platform/use-store";
import { DataState } from "@/ui/data-state";
import { adaptiveLayout } from "@/ui/layout";
import { Pill } from "@/ui/pill";
import { LoadingSkeleton } from "@/ui/skeleton";
import { createGradualPages } from "../pages/gradual-pages";
import { type PlacementEvent, placementAfter } from "../pages/page-placement";
import { calculateReaderPageLayout, cutReaderPages } from "../pages/pagination";
import { earlyPlacementPage, placementPage } from "../pages/placement-page";
import { createReaderBlocks } from "../pages/reader-blocks";
import { readerPagePadding } from "../pages/reader-page-styles";
import {
  type ReaderAnchor,
  type ReaderFragment,
  type ReaderPage,
  readerAnchorPage,
  readerSearchPage,
} from "../pages/reader-pages";
import { counterpartPage, isSourcePage } from "../passage-cues";
import { type PlacementStore, useCurrentPage } from "../placement-store";
import { type ReaderLook, readerTypography } from "../reader-look";
import { type ReaderSelection, selectPassage } from "../reader-selection";
import { earlySavedPage, savedPage } from "../reading/reader-place";
import { type MobileReaderData, openSectionOf, type ReaderPlaceRequest } from "../records/reader-data";
import { usePageKeys } from "./page-hold";
import { PageList, type PageListHandle, type PageSize } from "./page-list";
import { ReaderMessage } from "./reader-frame";
import { ReaderPageView, type ReaderPlaceLink } from "./reader-page-view";

/** A request for another section or place, made within the reader. */
export type ReaderNavigation = ReaderPlaceRequest & {
  chapterIndex: number;
  /** The text that a search found there. */
  excerpt?: string;
  navigationId: number;
};

/** What the address asked for. */
export type OpenedPlace = ReaderPlaceRequest & { sourceText?: string };

export type ReachedPage = { pages: readonly ReaderPage[]; page: ReaderPage; index: number; arrived: boolean };

type ReaderTextProps = {
  data: MobileReaderData;
  look: ReaderLook;
  isTranslationPending: boolean;
  opened: OpenedPlace;
  navigation: ReaderNavigation | undefined;
  store: PlacementStore;
  /** Where in the text itself the learner is, also while they look at its translation. */
  textPlace: () => ReaderAnchor | null;
  onReached: (reached: ReachedPage) => void;
  /** The passage that stays marked. */
  selected: ReaderFragment | undefined;
  onSelect: (selection: ReaderSelection) => void;
  onOpenSection: (index: number, anchor?: string) => void;
  /** A link on this page has led to another one. */
  onFollowed: (page: ReaderPage) => void;
  /** Below the pages. */
  renderDock: (page: number, pages: number) => ReactElement;
};

/** The open section, cut into pages that fill the room there is, at the learner's place. */
export function ReaderText(props: ReaderTextProps) {
  const { data, look, opened, navigation, store } = props;
  const { fontScale } = useWindowDimensions();
  const [size, setSize] = useState<PageSize>();
  const list = useRef<PageListHandle>(null);
  const { fontSize, lineHeight } = readerTypography(look.typeSize);

  const blocks = useMemo(() => createReaderBlocks(data.sections), [data.sections]);
  const blocksById = useMemo(() => new Map(blocks.map((block) => [block.id, block])), [blocks]);
  const cutting = useMemo(() => {
    const width = Math.max(240, (size?.width ?? 0) - 2 * readerPagePadding.paddingHorizontal);
    const height = (size?.height ?? 0) - 2 * readerPagePadding.paddingVertical;
    const layout = calculateReaderPageLayout({ fontSize, lineHeight, fontScale, width, height });
    // The section's title stands in the top bar.
    return createGradualPages(cutReaderPages(size ? blocks : [], layout, { titles: false }));
  }, [blocks, size, fontSize, lineHeight, fontScale]);
  const { pages, isWhole } = useStore(cutting);

  const openSection = openSectionOf(data);
  const listId = [
    navigation?.navigationId ?? "start",
    openSection,
    look.translation,
    props.isTranslationPending,
    isWhole,
    // A book's pictures may come after its text.
    blocks.length,
    fontSize,
    fontScale,
    size?.width,
    size?.height,
  ].join(":");
  const report = (event: PlacementEvent) => {
    const { reached, scrollTo } = store.send(event);
    if (scrollTo !== undefined) list.current?.show(scrollTo);
    if (reached) props.onReached({ pages, ...reached });
  };
  const turnTo = (index: number, anchor?: ReaderAnchor) => {
    const page = pages[index];
    if (!page) return;
    report({ type: "turn", page, index, anchor });
    list.current?.show(index, true);
  };
  const follow = (link: ReaderPlaceLink) => {
    if (link.kind === "chapter") return props.onOpenSection(link.chapterIndex, link.anchor);
    const cue = data.sections[link.chapterIndex]?.ebookCues?.[link.cueIndex];
    // The cues of other chapters are not here, but their beginning can be opened.
    if (cue) turnTo(readerSearchPage(pages, cue.key));
    else if (link.cueIndex === 0) props.onOpenSection(link.chapterIndex);
  };
  usePageKeys((step) => {
    const { asked, currentPageIndex } = store.getState();
    // A second press may come before the page of the first is there.
    turnTo((asked?.by === "turn" ? asked.index : currentPageIndex) + step);
  });

  const translated = blocks.find((block) => block.translationText);
  function turnToCounterpart(index: number, block: NonNullable<typeof translated>) {
    const place = props.textPlace();
    const left = place ? readerAnchorPage(pages, place) : -1;
    const counterpart = counterpartPage(pages, index, block, left);
    turnTo(counterpart, (counterpart === left && place) || undefined);
  }

  /** The page to open at; -1 while it may be among those that are still to be cut. */
  function firstIndex() {
    // The list of these pages is about to be made: what it will restore is known already.
    const { placement: next } = placementAfter(store.getState(), { type: "rebuilt", listId });
    const { currentSectionId } = next;
    // A translation that is not shown any more leaves the learner in its text.
    const isGone = next.restoreAnchor?.kind && !translated;
    const restoreAnchor = (isGone && props.textPlace()) || next.restoreAnchor;
    const asksForPlace = Object.values(opened).some((value) => value !== undefined);
    const goesOn = !restoreAnchor && !currentSectionId && !navigation && !asksForPlace && !data.isBook;
    if (goesOn && data.sections[openSection ?? 0]?.id === data.resumeSectionId)
      return isWhole ? savedPage(data, pages) : earlySavedPage(data, pages);
    const findPage = isWhole ? placementPage : earlyPlacementPage;
    return findPage({
      pages,
      blocks: blocksById,
      restoreAnchor,
      currentSectionId,
      sections: data.sections,
      opened: { ...opened, sectionIndex: opened.chapterIndex, ebookLocator: opened.sourceLocator },
      request: navigation,
      ebookInitialCueKey: data.ebookInitialCueKey,
      ebookInitialOffset: data.ebookInitialOffset,
      ebookContentChecksum: data.ebookContentChecksum,
      resumeEbookLocator: data.resumeEbookLocator,
      resumeSectionId: data.resumeSectionId,
    });
  }
  const isListed = pages.length > 0 && (isWhole || firstIndex() >= 0);
  useLayoutEffect(() => {
    if (isListed) store.send({ type: "rebuilt", listId });
  }, [store, listId, isListed]);

  // Of an article without a text there is nothing to keep, and nowhere else to go.
  const isEmpty = size !== undefined && pages.length === 0 && !data.isBook && data.sections.length <= 1;
  return (
    <>
      {!data.isBook && translated && (
        <CurrentPage
          store={store}
          pages={pages.length}
          render={(number) => (
            <CounterpartButton
              isSource={!pages[number - 1] || isSourcePage(pages[number - 1] as ReaderPage)}
              onPress={() => turnToCounterpart(number - 1, translated)}
            />
          )}
        />
      )}
      <View
        style={styles.room}
        onLayout={({ nativeEvent: { layout } }) => {
          // Whole pixels: a line that is measured wider than it is drawn would be cut.
          const next = { width: Math.floor(layout.width), height: Math.floor(layout.height) };
          if (next.width !== size?.width || next.height !== size?.height) setSize(next);
        }}
      >
        {size && isListed && (
          <PageList
            key={listId}
            ref={list}
            listId={listId}
            pages={pages}
            size={size}
            firstIndex={firstIndex}
            // How far a page lies in the text, which is what is saved, can be told only when all are cut.
            isPlaceholder={!isWhole}
            isRequestedSection={!navigation || navigation.chapterIndex === openSection}
            renderPage={(page) => (
              <ReaderPageView
                page={page}
                size={size}
                look={look}
                blocks={blocksById}
                documentId={data.documentId}
                selected={props.selected}
                onSelect={(block, passage) => {
                  const share = pages.indexOf(page) / pages.length;
                  props.onSelect(selectPassage(data.documentId, block, passage, share));
                }}
                onFollow={(link) => {
                  follow(link);
                  props.onFollowed(page);
                }}
                onLookUp={(anchor) => report({ type: "held", anchor })}
              />
            )}
            report={report}
          />
        )}
        {pages.length > 0 && !isListed && (
          <ReaderMessage>
            <LoadingSkeleton layout="reader" label="正在打开文档…" />
          </ReaderMessage>
        )}
        {size && pages.length === 0 && <DataState title="暂无正文" detail="该章节目前没有可显示的内容。" />}
      </View>
      {/* Its room is taken before the pages are cut to what is left. */}
      {!isEmpty && <CurrentPage store={store} pages={isWhole ? pages.length : 0} render={props.renderDock} />}
    </>
  );
}

/** The translation of an article stands behind all of the section: who asked for it must find it, and the way back. */
const CounterpartButton = ({ isSource, onPress }: { isSource: boolean; onPress: () => void }) => (
  <View style={styles.counterpart}>
    <Pill label={isSource ? "查看本页译文" : "查看本页原文"} onPress={onPress} />
  </View>
);

type CurrentPageProps = { store: PlacementStore; pages: number; render: ReaderTextProps["renderDock"] };

/** Alone in being drawn anew with every turn of a page. */
const CurrentPage = ({ store, pages, render }: CurrentPageProps) =>
  render(Math.min(useCurrentPage(store) + 1, pages), pages);

const styles = StyleSheet.create({
  counterpart: { alignSelf: "center", paddingVertical: 4 },
  room: {
    flex: 1,
    alignSelf: "center",
    width: "100%",
    maxWidth: adaptiveLayout.pageWidth,
    overflow: "hidden",
  },
});
