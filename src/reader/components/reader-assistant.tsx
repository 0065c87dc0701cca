/*
 * Wraps the assistant's sheet and tells it about the text through two callbacks, so the place is
 * built when the sheet asks and not when this renders. Without a `position`, the time zone and the
 * document's id and title still go along.
 */
import type { Ref } from "react";
import type { ZavPosition } from "@/assistant/records/positions";
import { MobileZavSheet, type MobileZavSheetProps, type ZavSheetHandle } from "@/assistant/zav-sheet";
import { deviceTimeZone } from "@/model/statistics-input";

type ReaderAssistantProps = Pick<MobileZavSheetProps, "inline" | "onOpenChange"> & {
  /**
   * Not taken out of the props, so it reaches the sheet with `...sheet`.
   */
  ref: Ref<ZavSheetHandle>;
  documentId: string;
  title: string;
  position: ZavPosition | undefined;
};

/** Talks about the text, and about the place in it that the learner has come to. */
export const ReaderAssistant = ({ documentId, title, position, ...sheet }: ReaderAssistantProps) => (
  <MobileZavSheet
    {...sheet}
    getPosition={() => ({ ...position, timeZone: deviceTimeZone() })}
    getContext={() => ({
      documentContext: {
        documentId,
        title,
        documentText: "",
        currentSectionIndex: position?.sectionIndex,
        currentSectionText: position?.excerpt ?? "",
      },
    })}
  />
);
