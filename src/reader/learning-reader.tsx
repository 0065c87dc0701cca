import { useIsFocused, useRouter } from "expo-router";
import Bookmark from "lucide-react-native/icons/bookmark";
import FolderPlus from "lucide-react-native/icons/folder-plus";
import Type from "lucide-react-native/icons/type";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import { WordLookup, type WordLookupHandle } from "@/dictionary/word-lookup";
import { AddToCollectionButton } from "@/library/collections/add-to-collection-button";
import { OfflineDownload } from "@/library/offline/offline-download";
import { useFavoriteToggle } from "@/library/use-favorite-toggle";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { recordReaderPosition } from "@/progress/progress-queue-instance";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { DataState } from "@/ui/data-state";
import { IconButton } from "@/ui/icon-button";
import { adaptiveLayout } from "@/ui/layout";
import { useSidePane } from "@/ui/side-pane";
import { useThemeColors } from "@/ui/theme";
import { BookTools } from "./books/components/book-tools";
import { ebookPageLocator } from "./books/ebook-place";
import { useNeighbourChapters } from "./books/use-neighbour-chapters";
import { ContentsSheet } from "./components/contents-sheet";
import { ReaderDock } from "./components/reader-dock";
import { ReaderFailure } from "./components/reader-failure";
import { ReaderFrame, ReaderMessage } from "./components/reader-frame";
import { ReaderNotices } from "./components/reader-notices";
import {
  type OpenedPlace,
  type ReachedPage,
  type ReaderNavigation,
  ReaderText,
} from "./components/reader-text";
import { SelectionSheet } from "./components/selection-sheet";
import { SettingsSheet } from "./components/settings-sheet";
import type { PagePlacement } from "./pages/page-placement";
import { type ReaderPage, readerPageWordCount } from "./pages/reader-pages";
import { readerTargetLanguage } from "./pages/reader-translation";
import { usePlacementStore } from "./placement-store";
import { firstReaderLook } from "./reader-look";
import { documentPlace } from "./reading/reader-place";
import { usePageReading } from "./reading/use-reading-clock";
import type { OfflineDocumentText } from "./records/document-reader-data";
import type { ReaderPosition } from "./records/reader-progress";
import { useReaderData } from "./use-reader-data";
import { useReaderSelection } from "./use-reader-selection";
import { useTextSharing } from "./use-text-sharing";

type LearningReaderProps = {
  documentId: string;
  ownerId: string | undefined;
  /** Where the learner stopped; read once, when the reader opens. */
  resume: ReaderPosition | null;
  session: ReaderProgressSession;
  opened: OpenedPlace;
  offlineText?: OfflineDocumentText;
};

/** Where the learner was when they asked for another place, which may not open. */
type LeftPlace = { navigation: ReaderNavigation | undefined; placement: PagePlacement };

type Sheet = "settings" | "contents" | "selection" | "book-tools";

/** A document or book as pages of text, with every word explained on a tap. */
export function LearningReader(props: LearningReaderProps) {
  const { documentId, ownerId, resume, session, opened, offlineText } = props;
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const { width } = useWindowDimensions();
  const focused = useIsFocused();
  const router = useRouter();
  const store = usePlacementStore();
  const { warmPaper } = useThemeColors();
  const [look, setLook] = useState(firstReaderLook);
  const [navigation, setNavigation] = useState<ReaderNavigation>();
  const [left, setLeft] = useState<LeftPlace>();
  const [sheet, setSheet] = useState<Sheet>();
  const lookup = useRef<WordLookupHandle>(null);
  const favorites = useFavoriteToggle();
  const sharing = useTextSharing();

  const query = useReaderData({
    ...{ documentId, ownerId, offlineText, position: resume },
    targetLanguage: readerTargetLanguage(look.translation),
    place: navigation ?? opened,
  });
  const { data, isPlaceholderData } = query;
  useNeighbourChapters(data, ownerId, readerTargetLanguage(look.translation));
  const shownPage = useRef<ReaderPage>(undefined);
  const selection = useReaderSelection(data?.translationLanguage ?? null);
  const reading = usePageReading({
    ...{ ownerId, documentId },
    isReading: () => data !== undefined && !store.current().restoring,
  });

  const leave = useEffectEvent(() => {
    setSheet(undefined);
    sharing.cancel();
  });
  useEffect(() => {
    if (!focused) leave();
  }, [focused]);

  function openPlace(place: Omit<ReaderNavigation, "navigationId">) {
    if (data) setLeft({ navigation, placement: store.current() });
    const { placement } = store.send({ type: "navigate" });
    setNavigation({ ...place, navigationId: placement.navigation.id });
  }

  function returnTo(place: LeftPlace) {
    store.restore(place.placement);
    setNavigation(place.navigation);
  }

  const openSection = (chapterIndex: number, anchor?: string) => openPlace({ chapterIndex, anchor });

  function reach({ pages, page, index, arrived }: ReachedPage) {
    if (!data) return;
    shownPage.current = page;
    reading.openPage(`${page.sectionId}:${page.id}`, () => readerPageWordCount(page));
    const isWhereTheyStopped =
      !store.current().userNavigated && (resume !== null || data.progressPercent > 0);
    if (!ownerId || isWhereTheyStopped) return;
    const locator = (arrived && navigation?.sourceLocator) || ebookPageLocator(data, page);
    recordReaderPosition(ownerId, documentPlace(data, pages, index, locator), session);
  }

  function openOriginalLayout() {
    const place = data && shownPage.current && ebookPageLocator(data, shownPage.current);
    const ebookLocator = place ? JSON.stringify(place) : undefined;
    router.replace({ pathname: "/reader", params: { id: documentId, readerMode: "original", ebookLocator } });
  }

  const wide = width >= adaptiveLayout.readerBreakpoint;
  const pane = useSidePane(wide, { lookup: () => lookup.current?.close() });
  const openIndex = data?.ebookChapterIndex ?? data?.documentSectionIndex ?? 0;
  const favorite = data?.canFavorite
    ? {
        isFavorited: favorites.isFavorited({ id: documentId, isFavorited: data.isFavorited }),
        disabled: favorites.isSaving(documentId),
        toggle: () => favorites.toggle({ id: documentId, kind: "reading", isFavorited: data.isFavorited }),
      }
    : undefined;

  const title = data && (data.sections.length > 1 ? data.sections[openIndex]?.title : undefined);
  return (
    <WordLookup
      ref={lookup}
      inline={wide}
      source={{ documentId }}
      sourceLanguage={targetLanguage}
      translationLanguage={nativeSubtitleLanguage}
      onOpenChange={pane.reportsTo("lookup")}
    >
      <ReaderFrame
        title={title || data?.title}
        localize={false}
        onTouchStart={reading.touch}
        style={[look.paper === "warm" && { backgroundColor: warmPaper }, pane.room]}
        actions={
          data && (
            <>
              <IconButton
                variant="player"
                Icon={Type}
                label="阅读设置"
                onPress={() => setSheet("settings")}
              />
              {!data.isBook && (
                <AddToCollectionButton
                  materialId={documentId}
                  type={data.collectionType}
                  renderTrigger={(open) => (
                    <IconButton variant="player" Icon={FolderPlus} label="加入合集" onPress={open} />
                  )}
                />
              )}
              {favorite && (
                <IconButton
                  variant="player"
                  Icon={Bookmark}
                  label={favorite.isFavorited ? "取消收藏" : "收藏"}
                  filled={favorite.isFavorited}
                  disabled={favorite.disabled}
                  onPress={favorite.toggle}
                />
              )}
            </>
          )
        }
      >
        {data ? (
          <>
            <ReaderNotices data={data} session={session} excerpt={navigation?.excerpt} />
            <ReaderText
              {...{ data, opened, navigation, store }}
              look={look}
              isPlaceholder={isPlaceholderData}
              onReached={reach}
              selected={selection.selection?.passage}
              onSelect={(passage) => {
                selection.select(passage);
                setSheet("selection");
              }}
              onOpenSection={openSection}
              renderDock={(page, pages) => (
                <ReaderDock
                  {...{ data, page, pages, favorite }}
                  onContents={() => setSheet("contents")}
                  onOpenSection={openSection}
                />
              )}
            />
          </>
        ) : (
          <ReaderMessage>
            {query.isPending ? (
              <DataState loading skeleton="reader" title="正在加载阅读内容" detail="正在读取文档章节。" />
            ) : (
              <ReaderFailure
                error={query.error}
                onRetry={() => void query.refetch()}
                onReturn={left && (() => returnTo(left))}
              />
            )}
          </ReaderMessage>
        )}
      </ReaderFrame>
      {data && sheet === "contents" && (
        <ContentsSheet
          sections={data.sections}
          current={openIndex}
          onChoose={openSection}
          onClose={() => setSheet(undefined)}
        />
      )}
      {data && sheet === "settings" && (
        <SettingsSheet
          {...{ look, favorite }}
          onChange={setLook}
          sharing={sharing.busy}
          onShare={() => sharing.share(data)}
          onContents={() => setSheet("contents")}
          onBookTools={data.ebookLoadSource && (() => setSheet("book-tools"))}
          onOriginalLayout={data.ebookContentChecksum ? openOriginalLayout : undefined}
          onClose={() => setSheet(undefined)}
        >
          {data.isBook && <AddToCollectionButton materialId={documentId} type={data.collectionType} />}
          {!offlineText && (
            <OfflineDownload material={{ kind: "document", id: documentId, title: data.title }} />
          )}
        </SettingsSheet>
      )}
      <BookTools
        data={data}
        open={sheet === "book-tools"}
        onClose={() => setSheet(undefined)}
        getPage={() => shownPage.current}
        onOpenPlace={(chapterIndex, sourceLocator, excerpt) =>
          openPlace({ chapterIndex, sourceLocator, excerpt })
        }
      />
      {sheet === "selection" && <SelectionSheet state={selection} onClose={() => setSheet(undefined)} />}
    </WordLookup>
  );
}
