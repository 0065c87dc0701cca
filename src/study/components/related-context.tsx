/*
 * Shows a sentence that contains the word, with its translation and part of speech if there are
 * any, and a link for each source it came from. A source leads to a place in a document or in an
 * episode; if it has neither, a short note takes the place of the link.
 */
import { View } from "react-native";
import { displayDictionaryPartOfSpeech } from "@/dictionary/part-of-speech";
import { documentPlaceHref, episodePlaceHref } from "@/notebook/note-source-places";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import type { ContextSource, WordContext } from "../card-details";
import { StudySourceSentence } from "../study-source-sentence";

type RelatedContextProps = { context: WordContext; word: string; language: string };

/** A sentence in which the learner met the word, and the ways back to it. */
export function RelatedContext({ context, word, language }: RelatedContextProps) {
  const kit = useMobileStyles();
  const { sentence, translation, partOfSpeech, sources } = context;
  // An empty title counts as missing, as the test is for a falsy value. The substitute is a text
  // of the app and is localized, while a real title is left as it is, so both props use the same
  // test.
  return (
    <Surface>
      <Text style={kit.meta}>语境释义</Text>
      <StudySourceSentence sentence={sentence} word={word} language={language} />
      {(translation || partOfSpeech) && (
        <View>
          {translation && <Text localize={false}>{translation}</Text>}
          {partOfSpeech && (
            <Text localize={false} style={kit.meta}>
              {displayDictionaryPartOfSpeech(partOfSpeech)}
            </Text>
          )}
        </View>
      )}
      {sources.map((source) => (
        <View key={source.id}>
          <Text localize={!source.title} style={kit.meta}>
            {source.title || "学习材料"}
          </Text>
          <OpenContext source={source} sentence={sentence} />
        </View>
      ))}
    </Surface>
  );
}

/**
 * The sentence is passed along for documents, whereas an episode is addressed by its start and end
 * time.
 */
function OpenContext({ source, sentence }: { source: ContextSource; sentence: string }) {
  const { documentId, episodeId, startTime, endTime } = source;
  // A document wins if a source has both ids. Writing documentId again after the spread gives the
  // helper the checked value, which TypeScript then knows to be present. Without either id the
  // expression stays falsy and falls through to the note below.
  const href = documentId
    ? documentPlaceHref({ ...source, documentId }, sentence)
    : episodeId && episodePlaceHref(episodeId, startTime, endTime);
  if (!href)
    return (
      <Text size="sm" tone="muted">
        来源不可用
      </Text>
    );
  // The label repeats the test on documentId, so it speaks of opening or of playing in step with
  // the address chosen above.
  return <TextLink href={href} label={documentId ? "打开语境来源" : "播放语境来源"} />;
}
