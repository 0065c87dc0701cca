import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { defaultSyncedClientSettings } from "@/preferences/client-settings-record";
import type { PlaybackCue } from "./player/playback-data";
import { buildSubtitleLearningIndex } from "./subtitle-learning-index";
import { SubtitleLearningText } from "./subtitle-learning-text";
import type { SubtitleRangeSelection } from "./subtitle-range";

const cueOf = (id: string, text: string): PlaybackCue => ({
  ...{ id, text, startMs: 1000, endMs: 3000 },
  ...{ translation: null, savedSentenceId: null, isSavedSentence: false, savedWords: [] },
});
const cues = [cueOf("1", "The clouds break up, OK?"), cueOf("2", "Moira waves.")];
const phrase = { id: "occurrence", sentence: cues[0]?.text ?? "", text: "break up", start: 11, end: 19 };
const index = buildSubtitleLearningIndex([], [], [{ ...phrase, subtitleStartTime: 1, subtitleEndTime: 3 }]);

const onLookup = jest.fn();
const onLookupRange = jest.fn();

function Lines() {
  const [selection, setSelection] = useState<SubtitleRangeSelection>();
  return cues.map((cue) => (
    <SubtitleLearningText
      key={cue.id}
      cue={cue}
      active={false}
      fontStyle={{}}
      index={index}
      settings={defaultSyncedClientSettings.subtitleHighlights}
      selection={selection?.cueId === cue.id ? selection : undefined}
      selecting={selection !== undefined}
      onLookup={onLookup}
      onSelect={setSelection}
      onCancel={() => setSelection(undefined)}
      onLookupRange={onLookupRange}
    />
  ));
}

const word = (name: string) => screen.getByRole("button", { name });
const tap = (name: string) => fireEvent.press(word(name), { nativeEvent: { pageX: 40, pageY: 90 } });

test("a tap looks a word up, a long press begins a range that further taps move", () => {
  render(<Lines />);
  tap("OK");
  expect(onLookup).toHaveBeenCalledWith({ text: "OK", start: 21, end: 23 }, cues[0], { x: 40, y: 90 });

  onLookup.mockClear();
  fireEvent(word("up"), "longPress");
  tap("waves");
  tap("clouds");
  expect(onLookup).not.toHaveBeenCalled();
  screen.getByText("Selected phrase: clouds break up");
  tap("Look up");
  expect(onLookupRange).toHaveBeenLastCalledWith({ text: "clouds break up", start: 4, end: 19 });

  // Exactly what the server found there: the look-up is told which occurrence it is.
  tap("break");
  tap("Look up");
  expect(onLookupRange).toHaveBeenLastCalledWith({
    text: "break up",
    start: 11,
    end: 19,
    occurrenceId: "occurrence",
  });

  tap("Start");
  tap("OK");
  screen.getByText("Selected phrase: break up, OK");

  fireEvent(word("Moira"), "longPress");
  screen.getByText("Selected phrase: Moira");
  tap("Clear selection");
  expect(screen.queryByText(/Selected phrase/)).toBeNull();
});
