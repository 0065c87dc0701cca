/*
 * Shows four fixed cues above the controls that change how they look. Highlight settings come from
 * one learning object that cues and controls share. The text format comes from the user's synced
 * settings and is changed by a patch to them, while the selected range and the speed live only in
 * this page.
 */
import { useState } from "react";
import { View } from "react-native";
import { WordLookup } from "@/dictionary/word-lookup";
import { SubtitleFormatControls } from "@/playback/components/subtitle-format-controls";
import { SubtitleHighlightControls } from "@/playback/components/subtitle-highlight-controls";
import { PlaybackSpeedControl } from "@/playback/playback-speed-control";
import { SubtitleLearningText } from "@/playback/subtitle-learning-text";
import type { SubtitleRangeSelection } from "@/playback/subtitle-range";
import { useSubtitleLearning } from "@/playback/use-subtitle-learning";
import { defaultSyncedClientSettings } from "@/preferences/client-settings-record";
import { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import { Page } from "@/ui/page";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { PlaybackCue } from "../../../src/playback/player/playback-data";
import { film } from "../../material";

/** As they stand in the episode: the server's phrases belong to these very texts and times. */
const cues = [
  ["4", 18_525, 20_267, "The first stop is the ferry."],
  ["9", 39_406, 44_286, "It is just wide enough for one bus, so the sheep have to get out of the way."],
  ["11", 48_077, 52_989, "At half past eight, nine children get on, and the quiet is over."],
  ["14", 60_821, 64_883, "She keeps an eye on them in the mirror, but she never gives anyone away."],
].map(
  ([id, startMs, endMs, text]) =>
    ({
      id,
      startMs,
      endMs,
      text,
      isSavedSentence: id === "9",
      translation: null,
      savedWords: [],
    }) as never as PlaybackCue,
);

/** A few subtitles with all that can be set about them. */
export default function Subtitles() {
  // Asked for by the film's id, which has to be the episode the cues are taken from.
  const learning = useSubtitleLearning(film);
  const { settings, patch, userId } = useMobileZavSettings();
  // Until the settings have loaded the defaults set the text, and the format controls stay
  // disabled, as they do while a patch is under way. Without a user id a change is dropped.
  const { transcriptFormat } = settings.data?.settings ?? defaultSyncedClientSettings;
  // One selection for the whole page. Only the cue whose id it names receives it; the others learn
  // through `selecting` that there is one, so a range never spans two cues.
  const [selection, setSelection] = useState<SubtitleRangeSelection>();
  // Feeds the speed control alone, as nothing is played here.
  const [rate, setRate] = useState(1);
  const { fontSize } = transcriptFormat;
  // The stored line height is a percentage of the font size: 20 at 150 gives 30.
  const fontStyle = { fontSize, lineHeight: (fontSize * transcriptFormat.lineHeight) / 100 };
  // The first cue is marked active by its place in the list, since there is no playing time to
  // follow.
  return (
    <WordLookup contextFirst source={{ episodeId: film }} sourceLanguage="en" translationLanguage="zh-Hans">
      <Page>
        {cues.map((cue, index) => (
          <SubtitleLearningText
            key={cue.id}
            cue={cue}
            active={index === 0}
            fontStyle={fontStyle}
            index={learning.index}
            settings={learning.settings}
            selection={selection?.cueId === cue.id ? selection : undefined}
            selecting={selection !== undefined}
            onSelect={setSelection}
            onCancel={() => setSelection(undefined)}
          />
        ))}
        <View style={{ flexDirection: "row", alignItems: "center" }}>
          <Text style={{ flex: 1 }}>播放速度</Text>
          <PlaybackSpeedControl rate={rate} onChange={setRate} />
        </View>
        <Surface>
          <SubtitleHighlightControls learning={learning} />
        </Surface>
        <Surface>
          <SubtitleFormatControls
            format={transcriptFormat}
            disabled={!settings.data || patch.isPending}
            onChange={(change) => userId && patch.mutate({ userId, patch: { transcriptFormat: change } })}
          />
        </Surface>
      </Page>
    </WordLookup>
  );
}
