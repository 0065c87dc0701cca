/*
 * Joins the parts of the reader: it loads the text for the place that is asked for, has it shown
 * as pages, and keeps the state that pages, sheets, word lookup and assistant share. A place
 * chosen in any of them goes through openPlace, which changes the query's place and the navigation
 * given to the pages. Reached pages come back through reading, whose functions tell the others
 * where the learner is. The placement store is shared by these hooks and the pages, so a place
 * held in it survives when the pages are cut anew.
 */
import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { useWindowDimensions } from "react-native";
import { useLookupAndAssistant } from "@/assistant/use-lookup-and-assistant";
import { WordLookup } from "@/dictionary/word-lookup";
import { useFavorite } from "@/library/use-favorite-toggle";
import { mobileZavEnabled } from "@/platform/build-flags";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { DataState } from "@/ui/data-state";
import { adaptiveLayout } from "@/ui/layout";
import { useThemeColors } from "@/ui/theme";
import { assistantPosition } from "./assistant-position";
import { ebookChapterOf, ebookPageLocator } from "./books/ebook-place";
import { useNeighbourChapters } from "./books/use-neighbour-chapters";
import { ReaderActions } from "./components/reader-actions";
import { ReaderAssistant } from "./components/reader-assistant";
import { ReaderDock } from "./components/reader-dock";
import { ReaderFailure } from "./components/reader-failure";
import { ReaderFrame, ReaderMessage } from "./components/reader-frame";
import { ReaderNotices } from "./components/reader-notices";
import { type ReaderSheet, ReaderSheets } from "./components/reader-sheets";
import { type OpenedPlace, type ReaderNavigation, ReaderText } from "./components/reader-text";
import { type ReaderPage, readerPageAnchor } from "./pages/reader-pages";
import { readerTargetLanguage } from "./pages/reader-translation";
import { usePlacementStore } from "./placement-store";
import { firstReaderLook } from "./reader-look";
import type { OfflineDocumentText } from "./records/document-reader-data";
import { type MobileReaderData, openSectionOf } from "./records/reader-data";
import type { ReaderPosition } from "./records/reader-progress";
import { useAskedPlace } from "./use-asked-place";
import { useMobileReaderQuery } from "./use-mobile-reader-query";
import { useReachedPage } from "./use-reached-page";
import { useReaderSelection } from "./use-reader-selection";
import { useTextSharing } from "./use-text-sharing";

/**
 * A place as callers name it; the navigationId is not theirs to give.
 */
type Place = Omit<ReaderNavigation, "navigationId">;

type LearningReaderProps = {
  documentId: string;
  ownerId: string | undefined;
  /** Where the learner stopped; read once, when the reader opens. */
  resume: ReaderPosition | null;
  session: ReaderProgressSession;
  /**
   * The place from the address. It counts until there is a navigation, which then takes
   * precedence.
   */
  opened: OpenedPlace;
  /** A link from elsewhere has opened the text. */
  isVisit: boolean;
  /**
   * If present, the text is read from the copy on the device, and the sheets offer no download.
   */
  offlineText?: OfflineDocumentText;
};

/** Where the learner stopped in the book, when a link from elsewhere has opened another place of it. */
function placeLeft(
  { sections, ebookContentChecksum }: MobileReaderData,
  { sourceLocator: opened }: OpenedPlace,
  left: ReaderPosition["ebookLocator"],
): Place | undefined {
  // True only if the link names this very edition of the book and another point in it. With the
  // same checksum, an opened cfi A and a left cfi B give a way back; A and A give none. For a text
  // that is no book both checksums may be undefined and so equal, which is why the next line asks
  // for a checksum as well.
  const isElsewhere = opened?.contentChecksum === ebookContentChecksum && opened?.cfi !== left?.cfi;
  if (!left || !ebookContentChecksum || !isElsewhere) return undefined;
  const chapterIndex = ebookChapterOf(sections, ebookContentChecksum, left);
  // A negative index means that no chapter was found for the locator, so there is nowhere to lead
  // back to.
  return chapterIndex < 0 ? undefined : { chapterIndex, sourceLocator: left };
}

/** A document or book as pages of text, with every word explained on a tap. */
export function LearningReader(props: LearningReaderProps) {
  const { documentId, ownerId, resume, session, opened, offlineText } = props;
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const { warmPaper } = useThemeColors();
  // Decides whether lookup and assistant are drawn inline beside the pages, where they take width
  // from them.
  const wide = useWindowDimensions().width >= adaptiveLayout.readerBreakpoint;
  const focused = useIsFocused();
  // One store for all: the hooks below, the pages and askAboutSelection have to send their events
  // to the same one, or the pages would be restored at a place the others do not know.
  const store = usePlacementStore();
  const { navigation, ask, goBack } = useAskedPlace(store);
  const [look, setLook] = useState(firstReaderLook);
  const [sheet, setSheet] = useState<ReaderSheet>();
  /** Where the link stands that the learner has followed, until they go elsewhere by themselves. */
  const [linkedFrom, setLinkedFrom] = useState<Place>();
  /** What the assistant is asked about; followed while it is open. */
  const [askedPage, setAskedPage] = useState<ReaderPage>();
  const { lookup, assistant, pane } = useLookupAndAssistant(wide);
  const sharing = useTextSharing();

  // The language shown in the pages, as set in the look. Word lookup uses nativeSubtitleLanguage
  // instead, so words are explained in it whatever the pages show.
  const translation = readerTargetLanguage(look.translation);
  // While data of an earlier request stands in, isPlaceholderData is set; the pages receive it as
  // isTranslationPending and make a new list once it changes.
  const query = useMobileReaderQuery({
    documentId,
    ownerId,
    offlineText,
    position: resume,
    targetLanguage: translation,
    place: navigation ?? opened,
  });
  const { data } = query;
  // The id is written after the spread, so the favorite belongs to this document even if the data
  // has an id of its own.
  const favorite = useFavorite(data && { ...data, id: documentId, kind: "reading" });
  useNeighbourChapters(data, ownerId, translation);
  const reading = useReachedPage({ ...props, data, store, navigation });
  // Is told whether its sheet is open, since that can change without any change of the selection.
  const selection = useReaderSelection(data?.translationLanguage ?? null, sheet === "selection");

  // An effect event sees the latest sharing without being a dependency. Otherwise the effect would
  // have to list sharing, and could close the sheet at a change that has nothing to do with focus.
  const leave = useEffectEvent(() => {
    setSheet(undefined);
    sharing.cancel();
  });
  // Another screen over the reader does not unmount it, so an open sheet or a share in preparation
  // has to be ended here.
  useEffect(() => {
    if (!focused) leave();
  }, [focused]);

  function openAssistant() {
    // Taken before the assistant is presented, so that it opens with the page that is in view now
    // and not with the one of its last use.
    setAskedPage(reading.shownPage());
    assistant.current?.present();
  }
  function askAboutSelection() {
    const passage = selection.selection?.passage;
    // readerPageAnchor takes a page, so the passage is passed as a page with a single fragment;
    // the result is the place of the passage, not that of the page around it.
    const anchor = passage && readerPageAnchor({ fragments: [passage] });
    // The pane takes room from the pages, and the passage must stay in sight.
    if (wide && anchor) store.send({ type: "held", anchor });
    // Comes after the hold: once the pane narrows the pages they are cut again, and the place to
    // restore must be in the store by then.
    openAssistant();
  }

  function openPlace(place: Place) {
    // Going somewhere by oneself ends the way back. For a link in the text, ReaderText calls
    // onOpenSection first and onFollowed second, so the place set there outlasts this reset; the
    // other way round it would be lost.
    setLinkedFrom(undefined);
    // The second argument tells whether a text is on show already, or the request is made while
    // there is none.
    ask(place, data !== undefined);
  }
  const openSection = (chapterIndex: number, anchor?: string) => openPlace({ chapterIndex, anchor });
  // A followed link comes first. The place left in the book is offered only until the first
  // navigation, so it does not return after the learner has gone elsewhere or has used it.
  const wayBack =
    linkedFrom ?? (data && !navigation ? placeLeft(data, opened, resume?.ebookLocator) : undefined);
  const openIndex = (data && openSectionOf(data)) ?? 0;
  // With several sections the open one gives the title: of 12 sections with index 3 open, it is
  // that of sections[3]. A text in one section shows its own title, and before the data is there
  // the title is undefined.
  const title = data && data.sections.length > 1 ? data.sections[openIndex]?.title : data?.title;

  // Data decides first: pages already loaded stay on show even if a later request fails, and only
  // without data does the query choose between loading and failure. The sheets stand outside the
  // frame and are drawn in either case, but the assistant needs the data for its title and
  // position.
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
        title={title}
        localize={false}
        onTouchStart={reading.touch}
        style={[look.paper === "warm" && { backgroundColor: warmPaper }, pane.room]}
        actions={
          data && <ReaderActions data={data} favorite={favorite} onSettings={() => setSheet("settings")} />
        }
      >
        {data ? (
          <>
            <ReaderNotices data={data} session={session} excerpt={navigation?.excerpt} />
            <ReaderText
              data={data}
              opened={opened}
              navigation={navigation}
              store={store}
              textPlace={reading.textPlace}
              look={look}
              isTranslationPending={query.isPlaceholderData}
              onReached={(reached) => {
                // Has to come before the next line, which reads the shown page from the same
                // object and would otherwise get the page before.
                reading.reach(reached);
                // Followed only while the assistant is the guest of the pane; at other times a
                // turned page needs no new question, since openAssistant takes the page afresh.
                if (pane.guest === "assistant") setAskedPage(reading.shownPage());
              }}
              selected={selection.selection?.passage}
              onSelect={(passage) => {
                // The selection is set along with the sheet, because SelectionSheet draws nothing
                // as long as there is none.
                selection.select(passage);
                setSheet("selection");
              }}
              onOpenSection={openSection}
              onFollowed={(page) =>
                setLinkedFrom({
                  chapterIndex: page.sectionIndex,
                  sourceLocator: ebookPageLocator(data, page),
                })
              }
              renderDock={(page, pages) => (
                <ReaderDock
                  data={data}
                  page={page}
                  pages={pages}
                  favorite={favorite}
                  onContents={() => setSheet("contents")}
                  onOpenSection={openSection}
                  onReturn={wayBack && (() => openPlace(wayBack))}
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
                documentId={documentId}
                error={query.error}
                onRetry={() => void query.refetch()}
                onReturn={goBack}
              />
            )}
          </ReaderMessage>
        )}
      </ReaderFrame>
      <ReaderSheets
        sheet={sheet}
        documentId={documentId}
        data={data}
        look={look}
        favorite={favorite}
        sharing={sharing}
        selection={selection}
        show={setSheet}
        onLook={setLook}
        isCopy={offlineText !== undefined}
        shownPage={reading.shownPage}
        bookPlace={reading.bookPlace}
        isVisit={reading.isVisit}
        onOpenPlace={openPlace}
        onAsk={mobileZavEnabled ? openAssistant : undefined}
        onAskAboutSelection={mobileZavEnabled ? askAboutSelection : undefined}
      />
      {mobileZavEnabled && data && (
        <ReaderAssistant
          ref={assistant}
          documentId={documentId}
          title={data.title}
          inline={wide}
          position={assistantPosition(data, askedPage, selection.selection)}
          onOpenChange={pane.reportsTo("assistant")}
        />
      )}
    </WordLookup>
  );
}
