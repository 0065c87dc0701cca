/*
 * Draws the windows over a conversation from the view's state, and closes each by clearing that
 * state. History and outline share `layer`, so one replaces the other; saving a note and selecting
 * text have values of their own.
 */
import { SessionHistory } from "../../history/session-history";
import { ZavOutline } from "../../history/zav-outline";
import { ZavSaveNote } from "../../notes/zav-save-note";
import { ZavSelectText } from "../../notes/zav-select-text";
import type { ConversationView } from "../use-conversation-view";

/** What opens over a conversation. */
export function ConversationLayers({ view }: { view: ConversationView }) {
  const { chat, userId, settings, scroll, layer, setLayer, noteToSave, saveNote, textToSelect, selectText } =
    view;
  const { sessionId, messages, busy } = chat;
  // The history stays mounted and is told whether it is visible, while the others exist only when
  // open. The outline's key mounts it afresh for another user or conversation, so no local state
  // carries over.
  return (
    <>
      <SessionHistory
        visible={layer === "history"}
        context={view.context}
        busy={view.isHeld}
        activeId={sessionId}
        onSelect={view.chooseSession}
        onClose={() => setLayer(undefined)}
        onDeleteActive={view.newSession}
      />
      {layer === "outline" && (
        <ZavOutline
          key={`${userId}:${sessionId}`}
          userId={userId}
          sessionId={sessionId}
          messages={messages}
          allowBookmark={!busy}
          onClose={() => setLayer(undefined)}
          onJump={(id) => {
            setLayer(undefined);
            scroll.jumpTo(id);
          }}
        />
      )}
      {noteToSave && <ZavSaveNote {...noteToSave} onClose={() => saveNote(undefined)} />}
      {textToSelect && (
        <ZavSelectText
          {...textToSelect}
          translationLanguage={settings.data?.settings.nativeSubtitleLanguage ?? "zh-Hans"}
          onClose={() => selectText(undefined)}
          onQuote={(quotedExcerpt) => {
            // Keeps only the written text: a starter is dropped, since no position goes along with
            // a quote.
            view.setDraft(({ text }) => ({ text, quotedExcerpt }));
            selectText(undefined);
          }}
        />
      )}
    </>
  );
}
