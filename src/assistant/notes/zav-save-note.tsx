/*
 * Offers an editable draft of a text and keeps either the whole of it or its first word in the
 * notebook. The draft lives here, while the saving, its error and the running flag come from
 * useSaveNote. The same form stands bare inside a host's window or in a full-screen page of its
 * own.
 */
import { useEffect, useState } from "react";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { cutText } from "@/model/cut-text";
import { firstWordCandidate } from "@/model/stored-text";
import { failureText } from "@/server/transport/failure-text";
import { FailureLine } from "@/ui/failure-line";
import { FullScreenPage } from "@/ui/full-screen-page";
import { Input } from "@/ui/input";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import type { ZavSource } from "../records/messages";
import { useSaveNote } from "./use-save-note";

const longestNote = 4_000;

type ZavSaveNoteProps = {
  text: string;
  source?: ZavSource;
  /** Within a window that is open already: title and way out are the host's. */
  embedded?: boolean;
  /** For the host, whose way out is to wait for a running save. */
  onSavingChange?: (isSaving: boolean) => void;
  onClose: () => void;
};

/** Keeps a sentence or a word of a conversation in the notebook. */
export function ZavSaveNote({ text, source, embedded = false, onSavingChange, onClose }: ZavSaveNoteProps) {
  // onClose is handed over as the success callback, so a saved note closes the form, while a
  // failed save leaves it open with the draft and the error.
  const { save, isSaving, error } = useSaveNote(source, onClose);
  useEffect(() => onSavingChange?.(isSaving), [isSaving, onSavingChange]);
  // The initializer runs on mount only: a later change of the text prop does not replace what the
  // learner has edited.
  const [draft, setDraft] = useState(() => cutText(text, longestNote));
  const copy = useZavCopy();
  const sentence = draft.trim();
  // Worked out again on each edit, for the label and the disabled state. The word pill still
  // passes the whole trimmed draft, since picking the word is left to the saving side.
  const word = firstWordCandidate(draft);
  const form = (
    <>
      <Text tone="muted" size="sm">
        保留你想学习的单词或句子。保存不会产生 AI 积分消耗。
      </Text>
      <Input
        multiline
        accessibilityLabel={copy("要保存的文本")}
        maxLength={longestNote}
        editable={!isSaving}
        value={draft}
        onChangeText={setDraft}
        style={styles.text}
      />
      <FailureLine
        error={error}
        text={failureText(error, copy("保存失败，请重试。", "Save failed; retry."))}
      />
      <SideBySide>
        <Pill
          label="保存为句子"
          disabled={isSaving || !sentence}
          onPress={() => void save("sentence", sentence)}
        />
        <Pill
          label={word ? fillCopy("保存单词 {word}", { word }) : "未找到英文单词"}
          disabled={isSaving || !word}
          onPress={() => void save("word", sentence)}
        />
      </SideBySide>
    </>
  );
  if (embedded) return form;
  return (
    <FullScreenPage
      title={copy("保存词句", "Save learning note")}
      closeLabel="取消"
      locked={isSaving}
      onClose={onClose}
    >
      {form}
    </FullScreenPage>
  );
}

const styles = StyleSheet.create({
  text: { minHeight: 180 },
});
