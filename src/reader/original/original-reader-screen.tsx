import { useIsFocused, useRouter } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { zavExcerptLength } from "@/assistant/records/positions";
import { useLookupAndAssistant } from "@/assistant/use-lookup-and-assistant";
import { WordLookup } from "@/dictionary/word-lookup";
import { cutText } from "@/model/cut-text";
import type { EbookLocator } from "@/model/ebook-locator";
import { mobileZavEnabled } from "@/platform/build-flags";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { adaptiveLayout } from "@/ui/layout";
import { ReaderAssistant } from "../components/reader-assistant";
import { ReaderFrame } from "../components/reader-frame";
import { useOriginalReadingActivity } from "../reading/use-reading-clock";
import type { OriginalArtifactRequest, OriginalEbookManifest } from "../records/original-book";
import { assertOriginalLocator } from "./bridge";
import { OriginalActions } from "./components/original-actions";
import { type OriginalSheet, OriginalSheets } from "./components/original-sheets";
import { PageTurns } from "./components/page-turns";
import { SyncNotice } from "./components/sync-notice";
import { NativeOriginalReader, type OriginalReaderHandle } from "./original-reader";
import type { OriginalReaderLocation, OriginalReaderSelection } from "./reading-session";
import { usePositionSync } from "./use-position-sync";

type OriginalReaderScreenProps = {
  documentId: string;
  title: string;
  ownerId: string | undefined;
  manifest: OriginalEbookManifest;
  /** Where to open; null for the beginning. */
  resume: EbookLocator | null;
  /** The learner has been in this book before. */
  isKnown: boolean;
  /** The learner has a place of their own, but a link from elsewhere has opened another. */
  isVisit: boolean;
  session: ReaderProgressSession;
  /** Reads the copy on this device: the book was opened from it. */
  readSavedFile?: (request: OriginalArtifactRequest) => Promise<Uint8Array>;
};

/** A book in its own layout, with all that a learner does with what they read. */
export function OriginalReaderScreen(props: OriginalReaderScreenProps) {
  const { documentId, title, ownerId, manifest, resume, isKnown, isVisit, session, readSavedFile } = props;
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const router = useRouter();
  const focused = useIsFocused();
  const wide = useWindowDimensions().width >= adaptiveLayout.readerBreakpoint;
  const isCopy = readSavedFile !== undefined;

  const reader = useRef<OriginalReaderHandle>(null);
  const [ready, setReady] = useState(false);
  const [location, setLocation] = useState<OriginalReaderLocation>();
  /** The reader's place: until they turn a page, the one at which the book was opened. Its page may begin earlier. */
  const [reached, setReached] = useState(resume);
  /** How many pages lie between the reader and what a link has shown. One more or less of them is no reading on. */
  const pagesFromLink = useRef(isVisit ? 0 : undefined);
  /** Where the link stands that the reader has followed last. */
  const [linkedFrom, setLinkedFrom] = useState<EbookLocator>();
  const [selection, setSelection] = useState<OriginalReaderSelection>();
  const [sheet, setSheet] = useState<OriginalSheet>();

  /** What the assistant is asked about; without it the place that is open. */
  const [askedText, setAskedText] = useState<OriginalReaderSelection>();
  const { lookup, assistant, pane } = useLookupAndAssistant(wide);
  const isReading = ready && !sheet && (wide || !pane.guest);
  const touch = useOriginalReadingActivity(ownerId, documentId, isReading);
  const sync = usePositionSync({ ownerId, documentId, session, isCopy });

  const leave = useEffectEvent(() => {
    setSheet(undefined);
    void sync.save();
  });
  useEffect(() => {
    if (!focused) leave();
  }, [focused]);

  function move(next: OriginalReaderLocation) {
    if (next.saveProgress && location && pagesFromLink.current !== undefined) {
      pagesFromLink.current += Math.sign(next.fraction - location.fraction);
      if (Math.abs(pagesFromLink.current) > 1) pagesFromLink.current = undefined;
    }
    const isLooking = pagesFromLink.current !== undefined;
    // A look-up goes to its word, which is on the page already.
    const isElsewhere = next.locator.cfi !== location?.locator.cfi;
    const hasMoved = isElsewhere && (next.saveProgress || next.byLink);
    const locator = (!hasMoved && reached) || next.locator;
    setReached(locator);
    // A book counts as begun once it has been opened.
    if ((next.saveProgress && !isLooking) || (!isKnown && !location)) sync.take({ ...next, locator });
    if (next.byLink) setLinkedFrom(location?.locator);
    setLocation(next);
    touch(next.wordKeys);
  }

  function select(next: OriginalReaderSelection) {
    touch();
    setSelection(next);
    setSheet("selection");
    reader.current?.dismissSelection();
  }

  function turn(direction: "previous" | "next") {
    touch();
    reader.current?.turn(direction);
  }

  const goTo: OriginalReaderHandle["navigate"] = (place) => {
    pagesFromLink.current = undefined;
    reader.current?.navigate(place);
  };

  function goBack(place: EbookLocator) {
    setLinkedFrom(undefined);
    reader.current?.navigate(place);
  }

  function lookUp({ text, locator, sentence = text }: OriginalReaderSelection) {
    const source = { documentId, ebookLocator: locator };
    // The pane takes room from the book, which is then laid out around this place.
    if (wide) reader.current?.navigate(locator);
    lookup.current?.open({ word: text, sentence, x: 20, y: 100, source });
  }

  function openAssistant(about?: OriginalReaderSelection) {
    if (wide && about) reader.current?.navigate(about.locator);
    setAskedText(about);
    assistant.current?.present();
  }
  const place = askedText ?? location;
  const position = place && {
    sectionIndex: place.index,
    ebookLocator: place.locator,
    excerpt: cutText("text" in place ? place.text : place.excerpt, zavExcerptLength),
  };

  function listen() {
    const { contentChecksum: checksum, chapters } = manifest;
    const opensAt = resume ? assertOriginalLocator(resume, manifest, chapters) : 0;
    const chapter = String(location?.index ?? opensAt);
    router.navigate({ pathname: "/ebook-audio", params: { id: documentId, checksum, chapter, title } });
  }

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
        style={pane.room}
        actions={<OriginalActions canSearch={ready} onListen={listen} show={setSheet} />}
      >
        {sync.error && (
          <SyncNotice error={sync.error} onRetry={session.conflicted ? undefined : () => void sync.save()} />
        )}
        <View style={styles.book} onTouchStart={() => touch()}>
          <NativeOriginalReader
            ref={reader}
            documentId={documentId}
            title={title}
            manifest={manifest}
            resume={resume}
            readSavedFile={readSavedFile}
            onReady={() => setReady(true)}
            onUnavailable={() => setReady(false)}
            onLocation={move}
            onSelection={select}
          />
        </View>
        <PageTurns
          location={location}
          chapters={manifest.chapters.length}
          disabled={!ready}
          isLeaving={sync.isLeaving}
          onAsk={mobileZavEnabled ? () => openAssistant() : undefined}
          onTurn={turn}
          onReturn={linkedFrom && (() => goBack(linkedFrom))}
        />
      </ReaderFrame>
      <OriginalSheets
        sheet={sheet}
        documentId={documentId}
        title={title}
        manifest={manifest}
        isCopy={isCopy}
        reader={reader}
        location={location}
        place={reached}
        selection={selection}
        onClose={() => setSheet(undefined)}
        isVisit={() => pagesFromLink.current !== undefined}
        onGo={goTo}
        onLookUp={lookUp}
        onAsk={mobileZavEnabled ? openAssistant : undefined}
      />
      {mobileZavEnabled && (
        <ReaderAssistant
          ref={assistant}
          documentId={documentId}
          title={title}
          position={position}
          inline={wide}
          onOpenChange={pane.reportsTo("assistant")}
        />
      )}
    </WordLookup>
  );
}

const styles = StyleSheet.create({ book: { flex: 1 } });
