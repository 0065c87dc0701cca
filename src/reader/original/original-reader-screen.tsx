import { useIsFocused, useRouter } from "expo-router";
import Headphones from "lucide-react-native/icons/headphones";
import ListIcon from "lucide-react-native/icons/list";
import Search from "lucide-react-native/icons/search";
import Type from "lucide-react-native/icons/type";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { WordLookup, type WordLookupHandle } from "@/dictionary/word-lookup";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { OfflineDownload } from "@/library/offline/offline-download";
import type { EbookLocator } from "@/model/ebook-locator";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Pill } from "@/ui/pill";
import { useSidePane } from "@/ui/side-pane";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { MobileEbookTools } from "../books/components/ebook-tools";
import { ContentsSheet } from "../components/contents-sheet";
import { ReaderFrame } from "../components/reader-frame";
import { useOriginalReadingActivity } from "../reading/use-reading-clock";
import type { OriginalArtifactRequest, OriginalEbookManifest } from "../records/original-book";
import { OriginalSelectionSheet } from "./components/original-selection-sheet";
import { type BookScale, OriginalSettingsSheet } from "./components/original-settings-sheet";
import { contentsOf, currentEntry } from "./contents";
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
  session: ReaderProgressSession;
  /** Reads the copy on this device: the book was opened from it. */
  readSavedFile?: (request: OriginalArtifactRequest) => Promise<Uint8Array>;
};

type Sheet = "contents" | "settings" | "tools" | "selection";

/** A book in its own layout, with all that a learner does with what they read. */
export function OriginalReaderScreen(props: OriginalReaderScreenProps) {
  const { documentId, title, ownerId, manifest, resume, isKnown, session, readSavedFile } = props;
  const { contentChecksum, chapters, layout } = manifest;
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  const copy = useZavCopy();
  const router = useRouter();
  const focused = useIsFocused();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const kit = useMobileStyles();
  const { accents } = useThemeColors();
  const wide = width >= adaptiveLayout.readerBreakpoint;

  const reader = useRef<OriginalReaderHandle>(null);
  const lookup = useRef<WordLookupHandle>(null);
  const [ready, setReady] = useState(false);
  const [location, setLocation] = useState<OriginalReaderLocation>();
  const [selection, setSelection] = useState<OriginalReaderSelection>();
  const [sheet, setSheet] = useState<Sheet>();
  const [zoom, setZoom] = useState(1);
  const closeSheet = () => setSheet(undefined);

  const pane = useSidePane(wide, { lookup: () => lookup.current?.close() });
  const isReading = ready && !sheet && (wide || !pane.guest);
  const touch = useOriginalReadingActivity(ownerId, documentId, isReading);
  const sync = usePositionSync({ ownerId, documentId, session, isCopy: readSavedFile !== undefined });

  const leave = useEffectEvent(() => {
    closeSheet();
    void sync.save();
  });
  useEffect(() => {
    if (!focused) leave();
  }, [focused]);

  function move(next: OriginalReaderLocation) {
    // A book counts as begun once it has been opened.
    if (next.saveProgress || (!isKnown && !location)) sync.take(next);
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

  function scale(wanted: BookScale) {
    if (typeof wanted === "number") setZoom(wanted);
    reader.current?.zoom(wanted);
  }

  function lookUp({ text, locator, sentence = text }: OriginalReaderSelection) {
    const source = { documentId, ebookLocator: locator };
    // The pane takes room from the book, which is then laid out around this place.
    if (wide) reader.current?.navigate(locator);
    lookup.current?.open({ word: text, sentence, x: 20, y: 100, source });
  }

  // The guard sees to a place that is not saved yet.
  function switchToLearning() {
    const place = location?.locator ?? resume;
    const ebookLocator = place ? JSON.stringify(place) : undefined;
    router.replace({ pathname: "/reader", params: { id: documentId, readerMode: "learning", ebookLocator } });
  }

  const listen = () =>
    router.push({
      pathname: "/ebook-audio",
      params: { id: documentId, checksum: contentChecksum, chapter: String(location?.index ?? 0), title },
    });

  const progress = location && {
    chapter: location.index + 1,
    chapters: chapters.length,
    percent: Math.round(location.fraction * 100),
  };
  const contents = contentsOf(manifest, (chapter) => copy(fillCopy("第 {chapter} 章", { chapter })));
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
        actions={
          <>
            <IconButton variant="player" Icon={Headphones} label="听书" onPress={listen} />
            <IconButton variant="player" Icon={ListIcon} label="目录" onPress={() => setSheet("contents")} />
            <IconButton
              variant="player"
              Icon={Search}
              label="搜索与书签"
              disabled={!ready}
              onPress={() => setSheet("tools")}
            />
            <IconButton variant="player" Icon={Type} label="阅读设置" onPress={() => setSheet("settings")} />
          </>
        }
      >
        {sync.error && (
          <View role="alert" style={[styles.notice, { backgroundColor: accents.accentSurface }]}>
            <Text localize={false} style={styles.noticeText}>
              {copy("阅读位置同步失败：") + copy(sync.error)}
            </Text>
            {!session.conflicted && <Pill label="重试同步" onPress={() => void sync.save()} />}
          </View>
        )}
        <View style={styles.book} onTouchStart={() => touch()}>
          <NativeOriginalReader
            ref={reader}
            {...{ documentId, title, manifest, resume, readSavedFile }}
            onReady={() => setReady(true)}
            onUnavailable={() => setReady(false)}
            onLocation={move}
            onSelection={select}
          />
        </View>
        <View style={[styles.turns, { paddingBottom: Math.max(10, insets.bottom) }]}>
          <Pill label="上一页" disabled={!ready} onPress={() => turn("previous")} />
          <Text numberOfLines={2} style={[kit.meta, styles.progress]}>
            {sync.isLeaving
              ? "正在保存阅读位置…"
              : progress
                ? fillCopy("原书模式 · {chapter} / {chapters} · {percent}%", progress)
                : "原书模式"}
          </Text>
          <Pill label="下一页" disabled={!ready} onPress={() => turn("next")} />
        </View>
      </ReaderFrame>

      {sheet === "contents" && (
        <ContentsSheet
          sections={contents}
          current={currentEntry(contents, location?.index)}
          share="75%"
          onChoose={(index) => {
            const href = contents[index]?.href;
            if (href) reader.current?.navigate({ href });
          }}
          onClose={closeSheet}
        />
      )}
      {sheet === "settings" && (
        <OriginalSettingsSheet
          {...{ documentId, zoom }}
          hasPages={layout === "pre-paginated"}
          onScale={scale}
          onSwitchToLearning={layout === "reflowable" && !readSavedFile ? switchToLearning : undefined}
          onClose={closeSheet}
        >
          {!readSavedFile && <OfflineDownload material={{ kind: "document", id: documentId, title }} />}
        </OriginalSettingsSheet>
      )}
      <MobileEbookTools
        {...{ documentId, contentChecksum }}
        open={sheet === "tools"}
        onClose={closeSheet}
        chapterCount={chapters.length}
        loadSource={async (index, signal) => {
          if (!reader.current) throw new Error("Original book is not open");
          return reader.current.loadSource(index, signal);
        }}
        getCurrentLocation={() =>
          location && { locator: location.locator, label: `${title} · ${location.index + 1}` }
        }
        onSelect={(locator) => reader.current?.navigate(locator)}
      />
      {sheet === "selection" && selection && (
        <OriginalSelectionSheet
          key={selection.locator.cfi}
          {...{ documentId, selection }}
          onLookUp={() => lookUp(selection)}
          onClose={closeSheet}
        />
      )}
    </WordLookup>
  );
}

const styles = StyleSheet.create({
  notice: { flexDirection: "row", alignItems: "center", gap: 10, paddingHorizontal: 16, paddingVertical: 8 },
  noticeText: { flex: 1, fontSize: 13, lineHeight: 19 },
  book: { flex: 1 },
  turns: { flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 16, paddingTop: 8 },
  progress: { flex: 1, textAlign: "center", fontVariant: ["tabular-nums"] },
});
