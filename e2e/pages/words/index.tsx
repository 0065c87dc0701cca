/*
 * Cuts lines of text into words that can be tapped and hands each tap to the look-up layer. A tap
 * carries the word, its sentence, its place in that sentence, the point on the screen and a time
 * span. The layer reports back when it opens or closes, and the page then makes room for it if it
 * is docked.
 */
import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { Pressable, View } from "react-native";
import { useLookUp } from "@/dictionary/use-look-up";
import { WordLookup } from "@/dictionary/word-lookup";
import { splitTextIntoWords } from "@/model/phrase-matching";
import { NotebookStatusFilters } from "@/notebook/notebook-status-filters";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Text } from "@/ui/text";
import type { LearningStatus } from "../../../src/model/learning-status";
import { film } from "../../material";

const episode = { episodeId: film, episodeName: "The Island with One Bus" };
/**
 * Lines serve as React keys, so no two may be alike.
 */
const lines = [
  "The first stop is the ferry.",
  "In the evening the clouds break up, and the sea turns gold.",
  "At nine o'clock, the last passenger gets off and waves.",
  "A tsunami would be the end of the little harbour.",
  "Nobody says blorptastic here.",
  "The lighthouse comes on, and Moira calls it a day.",
];
/**
 * Kept in one piece, so that a tap looks up the whole phrase instead of a single word.
 */
const phrase = "calls it a day";

const large = { fontSize: 18, lineHeight: 28 };

function Word({ text, line, start }: { text: string; line: number; start: number }) {
  // Called here and not in `Words`, because this component is rendered below `WordLookup`.
  const lookUp = useLookUp();
  return (
    <Pressable
      accessibilityRole="button"
      onPress={({ nativeEvent }) =>
        lookUp({
          word: text,
          sentence: lines[line] ?? "",
          start,
          end: start + text.length,
          x: nativeEvent.pageX,
          y: nativeEvent.pageY,
          source: { episodeStartTime: line * 5, episodeEndTime: line * 5 + 4 },
        })
      }
    >
      <Text localize={false} style={large}>
        {text}
      </Text>
    </Pressable>
  );
}

/** A few lines of subtitles to tap. `?order=context` and `?docked=1` show the layer's other forms. */
export default function Words() {
  const { order, docked } = useLocalSearchParams<{ order?: string; docked?: string }>();
  const { nativeSubtitleLanguage } = useLearningPreferences();
  // Set by the layer through `onOpenChange`.
  const [open, setOpen] = useState(false);
  // Only the filters use it; the lines stay as they are.
  const [statuses, setStatuses] = useState<LearningStatus[]>([]);

  return (
    <View style={{ flex: 1, paddingRight: docked && open ? adaptiveLayout.sidebarWidth : 0 }}>
      <WordLookup
        inline={docked === "1"}
        contextFirst={order === "context"}
        source={episode}
        sourceLanguage="en"
        translationLanguage={nativeSubtitleLanguage}
        onOpenChange={setOpen}
      >
        <Page>
          <View style={{ flexDirection: "row", flexWrap: "wrap", gap: 8 }}>
            <NotebookStatusFilters type="word" search="" selected={statuses} onChange={setStatuses} />
          </View>
          {lines.map((line, index) => {
            // Starts again at 0 for each line, since places are counted per sentence.
            let start = 0;
            const at = line.indexOf(phrase);
            // In the last line the phrase is found at 35 and is 14 long, which leaves just the
            // full stop at 49. The "." is added by hand, so this works only while the phrase
            // closes its line.
            const parts =
              at < 0 ? splitTextIntoWords(line) : [...splitTextIntoWords(line.slice(0, at)), phrase, "."];
            return (
              <View key={line} style={{ flexDirection: "row", flexWrap: "wrap", columnGap: 5 }}>
                {parts.map((part) => {
                  // The place is taken before the count moves on, and spaces are counted before
                  // they are skipped. In the other order each later word would lie too far left.
                  // The gap on the screen comes from `columnGap`.
                  const place = start;
                  start += part.length;
                  if (/^\s+$/.test(part)) return null;
                  // A part needs at least one letter, digit or underscore to be tappable; bare
                  // punctuation is plain text.
                  return /\w/.test(part) ? (
                    <Word key={place} text={part} line={index} start={place} />
                  ) : (
                    <Text key={place} localize={false} style={large}>
                      {part}
                    </Text>
                  );
                })}
              </View>
            );
          })}
        </Page>
      </WordLookup>
    </View>
  );
}
