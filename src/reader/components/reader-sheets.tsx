/*
 * Shows the sheets over the pages from one value that the parent holds, and hands each of them its
 * share of the reader's state. A sheet leads to another by calling show with its name and closes
 * by calling show with undefined, so two are not open together. Contents and settings wait for the
 * loaded text, while the selection sheet needs only the selection. What is chosen goes up again
 * through the callbacks, as a place or a new look; only the change to the original layout is made
 * here, by the router.
 */
import { useRouter } from "expo-router";
import { AddToCollectionButton } from "@/library/collections/add-to-collection-button";
import { OfflineDownload } from "@/library/offline/offline-download";
import type { Favorite } from "@/library/use-favorite-toggle";
import type { EbookLocator } from "@/model/ebook-locator";
import { Pill } from "@/ui/pill";
import { BookTools } from "../books/components/book-tools";
import type { ReaderPage } from "../pages/reader-pages";
import type { ReaderLook } from "../reader-look";
import { type MobileReaderData, openSectionOf } from "../records/reader-data";
import type { ReaderSelectionState } from "../use-reader-selection";
import type { useTextSharing } from "../use-text-sharing";
import { ContentsSheet } from "./contents-sheet";
import type { ReaderNavigation } from "./reader-text";
import { SelectionSheet } from "./selection-sheet";
import { SettingsSheet } from "./settings-sheet";

export type ReaderSheet = "settings" | "contents" | "selection" | "book-tools";

type ReaderSheetsProps = {
  /** The one that is open. */
  sheet: ReaderSheet | undefined;
  /**
   * Replaces the open sheet by the one named; undefined closes it.
   */
  show: (sheet: ReaderSheet | undefined) => void;
  documentId: string;
  data: MobileReaderData | undefined;
  look: ReaderLook;
  onLook: (look: ReaderLook) => void;
  favorite: Favorite | undefined;
  sharing: ReturnType<typeof useTextSharing>;
  selection: ReaderSelectionState;
  /** Whether the text is read from its copy on this device. */
  isCopy: boolean;
  /**
   * A function, as are the two below, so that the place is read at the moment it is needed and not
   * at the last drawing of the sheets.
   */
  shownPage: () => ReaderPage | undefined;
  /** Where in a book the learner is. */
  bookPlace: () => EbookLocator | undefined;
  /** Whether the learner still looks at what a link from elsewhere has shown. */
  isVisit: () => boolean;
  /**
   * A sheet names only the place; the navigationId that tells one request from the next is not its
   * concern.
   */
  onOpenPlace: (place: Omit<ReaderNavigation, "navigationId">) => void;
  // Absent in a build without the assistant.
  onAsk?: () => void;
  onAskAboutSelection?: () => void;
};

/** The sheets of a text that is shown as pages, one at a time. */
export function ReaderSheets(props: ReaderSheetsProps) {
  const { sheet, show, documentId, data, look, onLook, favorite, sharing, selection, isCopy } = props;
  const { shownPage, isVisit, onOpenPlace } = props;
  const router = useRouter();
  const close = () => show(undefined);

  function openOriginalLayout() {
    const place = props.bookPlace();
    // Route parameters are text, so the locator travels as JSON. Without a place this stays
    // undefined, not the text "undefined".
    const ebookLocator = place && JSON.stringify(place);
    // A flag in an address has to be text too: "1" stands for yes, and no is left out, since the
    // text "false" would count as true.
    const visit = isVisit() ? "1" : undefined;
    const params = { id: documentId, readerMode: "original", ebookLocator, visit };
    // Replacing keeps the paged view out of the history, so going back does not lead through it.
    router.replace({ pathname: "/reader", params });
  }

  return (
    <>
      {data && sheet === "contents" && (
        <ContentsSheet
          sections={data.sections}
          current={openSectionOf(data) ?? 0}
          onChoose={(chapterIndex) => onOpenPlace({ chapterIndex })}
          onClose={close}
        />
      )}
      {data && sheet === "settings" && (
        <SettingsSheet
          look={look}
          favorite={favorite}
          onChange={onLook}
          onContents={() => show("contents")}
          onAsk={props.onAsk}
          onBookTools={data.ebookLoadSource && (() => show("book-tools"))}
          onOriginalLayout={data.ebookContentChecksum ? openOriginalLayout : undefined}
          onClose={close}
        >
          {data.isBook && <AddToCollectionButton materialId={documentId} type={data.collectionType} />}
          <Pill
            label={sharing.busy ? "正在准备分享…" : "分享全文"}
            disabled={sharing.busy}
            onPress={() => sharing.share(data)}
          />
          {!isCopy && <OfflineDownload material={{ kind: "document", id: documentId, title: data.title }} />}
        </SettingsSheet>
      )}
      <BookTools
        data={data}
        open={sheet === "book-tools"}
        onClose={close}
        getPage={shownPage}
        onOpenPlace={(chapterIndex, sourceLocator, excerpt) =>
          onOpenPlace({ chapterIndex, sourceLocator, excerpt })
        }
      />
      {sheet === "selection" && (
        <SelectionSheet state={selection} onAsk={props.onAskAboutSelection} onClose={close} />
      )}
    </>
  );
}
