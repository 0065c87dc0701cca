/*
 * Drives two subtitle lines through taps, long presses and the pills under a selection, and checks
 * what reaches the look-up. One mocked look-up and one selection state serve both lines, so the
 * steps depend on their order. A range ends by being looked up, by being cleared, or by a long
 * press in the other line that replaces it.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { LookUpContext } from "@/dictionary/use-look-up";
import { defaultSyncedClientSettings } from "@/preferences/client-settings-record";
import type { PlaybackCue } from "./player/playback-data";
import { buildSubtitleLearningIndex } from "./subtitle-learning-index";
import { SubtitleLearningText } from "./subtitle-learning-text";
import type { SubtitleRangeSelection } from "./subtitle-range";

const cueOf = (id: string, text: string): PlaybackCue => ({
  id,
  text,
  startMs: 1000,
  endMs: 3000,
  translation: null,
  savedSentenceId: null,
  isSavedSentence: false,
  savedWords: [],
});
const cues = [cueOf("1", "The clouds break up, OK?"), cueOf("2", "Moira waves.")];
/**
 * The offsets count characters of the first line: "break up" fills 11 to 19, with the end
 * exclusive.
 */
const phrase = { id: "occurrence", sentence: cues[0]?.text ?? "", text: "break up", start: 11, end: 19 };
/**
 * Times are in seconds here, while the cue gives the same place as 1000 and 3000 milliseconds.
 */
const index = buildSubtitleLearningIndex([], [], [{ ...phrase, subtitleStartTime: 1, subtitleEndTime: 3 }]);

const lookUp = jest.fn();

function Lines() {
  // One state for both lines: a selection in one must make the other ignore taps.
  const [selection, setSelection] = useState<SubtitleRangeSelection>();
  const lines = cues.map((cue) => (
    <SubtitleLearningText
      key={cue.id}
      cue={cue}
      active={false}
      fontStyle={{}}
      index={index}
      settings={defaultSyncedClientSettings.subtitleHighlights}
      selection={selection?.cueId === cue.id ? selection : undefined}
      selecting={selection !== undefined}
      onSelect={setSelection}
      onCancel={() => setSelection(undefined)}
    />
  ));
  return <LookUpContext value={lookUp}>{lines}</LookUpContext>;
}

const word = (name: string) => screen.getByRole(/link|button/, { name });
const tap = (name: string) => fireEvent.press(word(name), { nativeEvent: { pageX: 40, pageY: 90 } });

test("a tap looks a word up, a long press begins a range that further taps move", () => {
  render(<Lines />);
  tap("OK");
  const inLine = {
    sentence: cues[0]?.text,
    subtitleId: "1",
    source: { episodeStartTime: 1, episodeEndTime: 3 },
  };
  expect(lookUp).toHaveBeenCalledWith({ word: "OK", start: 21, end: 23, x: 40, y: 90, ...inLine });

  // The first look-up must not count when the taps on a range are checked.
  lookUp.mockClear();
  fireEvent(word("up"), "longPress");
  tap("waves");
  // Moves the end edge to before the start: 17 to 19 and 4 to 10 make the range 4 to 19.
  tap("clouds");
  expect(lookUp).not.toHaveBeenCalled();
  screen.getByText("Selected phrase: clouds break up");
  tap("Look up");
  expect(lookUp).toHaveBeenLastCalledWith({ word: "clouds break up", start: 4, end: 19, ...inLine });
  expect(screen.queryByText(/Selected phrase/)).toBeNull();

  // Exactly what the server found there: the look-up is told which occurrence it is.
  fireEvent(word("up"), "longPress");
  tap("break");
  tap("Look up");
  const occurrence = { start: 11, end: 19, occurrenceId: "occurrence" };
  expect(lookUp).toHaveBeenLastCalledWith({ word: "break up", ...occurrence, ...inLine });

  fireEvent(word("up"), "longPress");
  tap("break");
  tap("Start");
  // Now the start edge lies after the end one: 21 to 23 and 11 to 16 give 11 to 23, comma
  // included.
  tap("OK");
  screen.getByText("Selected phrase: break up, OK");

  fireEvent(word("Moira"), "longPress");
  screen.getByText("Selected phrase: Moira");
  tap("Clear selection");
  expect(screen.queryByText(/Selected phrase/)).toBeNull();
});
