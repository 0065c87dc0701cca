/*
 * Lays out the readable part of a note from top to bottom: title, audio, tags, answer,
 * definitions, usage and pronunciation. Two facts worked out at the start, whether it is a
 * sentence and whether it is in English, decide which cards appear and how they are titled and
 * styled. Cards without content are left out, so a sparse note gives a short page. It holds no
 * state; the dictionary card gets the bare title and not the note.
 */
import { StyleSheet, View } from "react-native";
import { ZavMarkdown } from "@/assistant/markdown/zav-markdown";
import { MobileDictionaryAudio } from "@/dictionary/dictionary-audio";
import { isEnglish } from "@/model/is-english";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useWordStyle } from "@/ui/use-word-style";
import type { MobileNoteDetail } from "../note-records";
import { NotebookDictionaryMeaning } from "./dictionary-meaning";
import { NoteMetadata, NoteTags } from "./note-tags";

/** The longest text that the dictionary takes. */
const longestQuery = 120;

/**
 * Null, undefined, "" and text of spaces alone all count as blank: "  " trims to "", so the result
 * is true.
 */
const isBlank = (text: string | null | undefined) => !text?.trim();

/** What a note says: the text itself, how it sounds, what it means, and how it is used. */
export function NoteMeaning({ note }: { note: MobileNoteDetail }) {
  const kit = useMobileStyles();
  const { title, answer, prompt, grammar, audioUrl, contextMeaning, dictionaryDefinition } = note;
  const isSentence = note.itemType === "sentence";
  // The hook is called once with the style picked beforehand, so the order of hooks does not
  // depend on the kind of note.
  const titleStyle = useWordStyle(title, isSentence ? styles.sentence : styles.word);
  // A note without a language counts as English. This also sets the language that a screen reader
  // uses for the title.
  const inEnglish = isEnglish(note.language ?? "en");
  // Opens the dictionary lookup and the audio button. A word in another language gets audio only
  // if the note brings an audioUrl, and so does a sentence.
  const isEnglishWord = !isSentence && inEnglish;
  // The answer is localized just when answerMissing is set; a real answer appears as stored. The
  // lookup takes a title of 120 characters but not one of 121. The usage card needs a prompt that
  // differs from the title, or at least one grammar entry: with an equal prompt and two entries,
  // it shows the two entries alone. Grammar labels serve as React keys, so they have to differ
  // within one note.
  return (
    <>
      <Text
        selectable
        localize={false}
        accessibilityLanguage={inEnglish ? "en" : undefined}
        style={titleStyle}
      >
        {title}
      </Text>
      {(isEnglishWord || audioUrl) && <MobileDictionaryAudio word={title} audioUrl={audioUrl} />}
      <NoteMetadata note={note} />
      {!isSentence && <NoteTags tags={note.vocabularyTags} />}
      <View style={styles.answer}>
        <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
          {isSentence ? "译文" : "核心释义"}
        </Text>
        <Text
          selectable
          localize={note.answerMissing}
          tone={isSentence ? "muted" : undefined}
          style={!isSentence && styles.meaning}
        >
          {answer}
        </Text>
      </View>
      {note.dictionaryDefinitionMissing && (
        <Text size="sm" tone="muted">
          词典释义缺失
        </Text>
      )}
      {dictionaryDefinition && (
        <TitledSurface small title="英文释义">
          <Text localize={false} accessibilityLanguage="en">
            {dictionaryDefinition}
          </Text>
        </TitledSurface>
      )}
      {isEnglishWord && !isBlank(title) && title.length <= longestQuery && (
        <NotebookDictionaryMeaning word={title} />
      )}
      {contextMeaning && (
        <TitledSurface small title="当前语境释义">
          <Text localize={false}>{contextMeaning}</Text>
        </TitledSurface>
      )}
      {(prompt !== title || grammar.length > 0) && (
        <TitledSurface small emphasis title={isSentence ? "表达拆解" : "例句与语境"}>
          {prompt !== title &&
            (isSentence ? <ZavMarkdown text={prompt} /> : <Text localize={false}>{prompt}</Text>)}
          {grammar.map(({ label, value }) => (
            <View key={label}>
              <Text style={kit.meta}>{label}</Text>
              <Text localize={false}>{value}</Text>
            </View>
          ))}
        </TitledSurface>
      )}
      {!isBlank(note.pronunciation) && (
        <TitledSurface small title="发音提示">
          <Text localize={false}>{note.pronunciation}</Text>
        </TitledSurface>
      )}
    </>
  );
}

/**
 * word and sentence are alternatives for the title. meaning enlarges the answer of a word; a
 * translation keeps the default size in a muted tone.
 */
const styles = StyleSheet.create({
  word: { fontSize: 30, lineHeight: 38, fontWeight: "800" },
  sentence: { fontSize: 21, lineHeight: 30, fontWeight: "700" },
  answer: { gap: 6 },
  meaning: { fontSize: 18, lineHeight: 27 },
});
