/*
 * Lets the learner select a part of a message and look it up, save it or quote it. The markdown
 * view reports each selection into state, from which the three pills take their text. Lookup opens
 * beside or over the text through a ref, quoting goes straight to the caller, and saving swaps the
 * content of the page for the note form.
 */
import { type ReactNode, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { WordLookup, type WordLookupHandle } from "@/dictionary/word-lookup";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningLanguage } from "@/model/learning-languages";
import { FullScreenPage } from "@/ui/full-screen-page";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Pill } from "@/ui/pill";
import { useSidePane } from "@/ui/side-pane";
import { Text } from "@/ui/text";
import { SelectableMarkdown } from "../markdown/zav-markdown";
import type { ZavSource } from "../records/messages";
import { ZavSaveNote } from "./zav-save-note";

type ZavSelectTextProps = {
  /** Markdown. */
  text: string;
  /** The learner's own words. */
  typed: boolean;
  sourceMessage: ZavSource;
  translationLanguage: LearningLanguage;
  onClose: () => void;
  onQuote: (text: string) => void;
};

/** Shows a message as a text to select from, and what can be done with the selection. */
export function ZavSelectText(props: ZavSelectTextProps) {
  const { text, typed, sourceMessage, translationLanguage, onClose, onQuote } = props;
  const [selection, setSelection] = useState("");
  // Undefined means that the learner is still selecting; a string turns the page into the save
  // form. Nothing sets it back, so the way out of the form is onClose, which leaves the whole
  // window.
  const [noteText, saveNote] = useState<string>();
  // Kept here because the embedded form does the saving while this component owns the page that
  // has to be locked meanwhile.
  const [isSaving, setIsSaving] = useState(false);
  const copy = useZavCopy();
  const lookup = useRef<WordLookupHandle>(null);
  const isWide = useWindowDimensions().width >= adaptiveLayout.readerBreakpoint;
  // All hooks stand above the early return below, as React needs the same ones in the same order
  // on every render.
  const pane = useSidePane(isWide, { lookup: () => lookup.current?.close() });
  // The same window goes on: iOS drops one that opens while another closes.
  if (noteText !== undefined)
    return (
      <FullScreenPage
        title={copy("保存词句", "Save learning note")}
        closeLabel="取消"
        locked={isSaving}
        onClose={onClose}
      >
        <ZavSaveNote
          embedded
          text={noteText}
          source={sourceMessage}
          onSavingChange={setIsSaving}
          onClose={onClose}
        />
      </FullScreenPage>
    );
  // The selection serves as both the word and its sentence, because no wider context is known
  // here.
  const lookUp = () => lookup.current?.open({ word: selection, sentence: selection, source: {}, x: 0, y: 0 });
  // Lookup needs a letter from a to z in the selection: 你好 leaves that pill disabled while the
  // other two work.
  return (
    <FullScreenPage title="选择对话文字" closeLabel="关闭选区" closesByIcon scrolls={false} onClose={onClose}>
      <View style={[styles.fill, pane.room]}>
        <View style={styles.column}>
          <Text tone="muted" size="sm" style={styles.hint}>
            长按文字，拖动选区后选择操作。
          </Text>
          <SelectableMarkdown text={text} typed={typed} onSelect={setSelection} />
          <Actions>
            <Pill label="查词" disabled={!/[a-z]/i.test(selection)} onPress={lookUp} />
            <Pill label="保存词句" disabled={!selection} onPress={() => saveNote(selection)} />
            <Pill label="引用追问" disabled={!selection} onPress={() => onQuote(selection)} />
          </Actions>
        </View>
      </View>
      <WordLookup
        ref={lookup}
        inline
        sourceLanguage="en"
        translationLanguage={translationLanguage}
        onOpenChange={pane.reportsTo("lookup")}
      />
    </FullScreenPage>
  );
}

/**
 * Adds the bottom safe-area inset to its padding, so the pills stay clear of the system's home
 * indicator.
 */
function Actions({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return <View style={[styles.actions, { paddingBottom: bottom + 12 }]}>{children}</View>;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  column: { flex: 1, alignSelf: "center", width: "100%", maxWidth: adaptiveLayout.formWidth, gap: 12 },
  hint: { paddingHorizontal: spacing.gutter },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: 8, paddingHorizontal: spacing.gutter },
});
