import { useRouter } from "expo-router";
import { type RefObject, useState } from "react";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { OfflineDownload } from "@/library/offline/offline-download";
import type { EbookLocator } from "@/model/ebook-locator";
import { MobileEbookTools } from "../../books/components/ebook-tools";
import { ContentsSheet } from "../../components/contents-sheet";
import type { OriginalEbookManifest } from "../../records/original-book";
import { contentsOf, currentEntry } from "../contents";
import type { OriginalReaderHandle } from "../original-reader";
import type { OriginalReaderLocation, OriginalReaderSelection } from "../reading-session";
import { OriginalSelectionSheet } from "./original-selection-sheet";
import { type BookScale, OriginalSettingsSheet } from "./original-settings-sheet";

export type OriginalSheet = "contents" | "settings" | "tools" | "selection";

type OriginalSheetsProps = {
  /** The one that is open. */
  sheet: OriginalSheet | undefined;
  onClose: () => void;
  /** Whether the learner still looks at what a link from elsewhere has shown. */
  isVisit: () => boolean;
  /** Opens a place that the learner has chosen. */
  onGo: OriginalReaderHandle["navigate"];
  documentId: string;
  title: string;
  manifest: OriginalEbookManifest;
  /** Whether the book is read from its copy on this device. */
  isCopy: boolean;
  reader: RefObject<OriginalReaderHandle | null>;
  location: OriginalReaderLocation | undefined;
  /** Where the reader is, for the pages of text; null before the book has opened. */
  place: EbookLocator | null;
  selection: OriginalReaderSelection | undefined;
  onLookUp: (selection: OriginalReaderSelection) => void;
  /** Absent in a build without the assistant. */
  onAsk?: (selection: OriginalReaderSelection) => void;
};

/** The sheets of a book in its own layout, one at a time. */
export function OriginalSheets(props: OriginalSheetsProps) {
  const { sheet, onClose, onGo, documentId, title, manifest, isCopy, reader, location, place } = props;
  const { selection, isVisit, onLookUp, onAsk } = props;
  const { contentChecksum, chapters, layout } = manifest;
  const copy = useZavCopy();
  const router = useRouter();
  const [zoom, setZoom] = useState(1);

  function scale(wanted: BookScale) {
    if (typeof wanted === "number") setZoom(wanted);
    reader.current?.zoom(wanted);
  }

  // The guard sees to a place that is not saved yet.
  function switchToLearning() {
    const ebookLocator = place ? JSON.stringify(place) : undefined;
    const visit = isVisit() ? "1" : undefined;
    const params = { id: documentId, readerMode: "learning", ebookLocator, visit };
    router.replace({ pathname: "/reader", params });
  }

  const contents = contentsOf(manifest, (chapter) => copy(fillCopy("第 {chapter} 章", { chapter })));
  return (
    <>
      {sheet === "contents" && (
        <ContentsSheet
          sections={contents}
          current={currentEntry(contents, location?.index)}
          share="75%"
          onChoose={(index) => {
            const href = contents[index]?.href;
            if (href) onGo({ href });
          }}
          onClose={onClose}
        />
      )}
      {sheet === "settings" && (
        <OriginalSettingsSheet
          documentId={documentId}
          zoom={zoom}
          onClose={onClose}
          hasPages={layout === "pre-paginated"}
          onScale={scale}
          onSwitchToLearning={layout === "reflowable" && !isCopy ? switchToLearning : undefined}
        >
          {!isCopy && <OfflineDownload material={{ kind: "document", id: documentId, title }} />}
        </OriginalSettingsSheet>
      )}
      <MobileEbookTools
        documentId={documentId}
        contentChecksum={contentChecksum}
        onClose={onClose}
        open={sheet === "tools"}
        chapterCount={chapters.length}
        loadSource={async (index, signal) => {
          if (!reader.current) throw new Error("Original book is not open");
          return reader.current.loadSource(index, signal);
        }}
        getCurrentLocation={() =>
          location && { locator: location.locator, label: `${title} · ${location.index + 1}` }
        }
        onSelect={onGo}
      />
      {sheet === "selection" && selection && (
        <OriginalSelectionSheet
          key={selection.locator.cfi}
          documentId={documentId}
          selection={selection}
          onClose={onClose}
          onLookUp={() => onLookUp(selection)}
          onAsk={onAsk && (() => onAsk(selection))}
        />
      )}
    </>
  );
}
