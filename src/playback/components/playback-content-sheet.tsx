/*
 * Shows one of three texts around the playing episode in a bottom sheet: notes, description or AI
 * summary. The tab comes from the caller and cannot be changed inside the sheet. Actions that lead
 * away from it, such as seeking or opening a note, are handed to the sheet's dismiss function as
 * callbacks. An episode without an id falls back to the saved lines in its own cues and shows no
 * candidates.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import { useRouter } from "expo-router";
import Info from "lucide-react-native/icons/info";
import NotebookText from "lucide-react-native/icons/notebook-text";
import Sparkles from "lucide-react-native/icons/sparkles";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { materialLanguages } from "@/model/material-languages";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { PlaybackData } from "../player/playback-data";
import { EpisodeCandidates } from "./episode-candidates";
import { EpisodeNotes } from "./episode-notes";
import { EpisodeSummary } from "./episode-summary";

/**
 * The tab type below is derived from these entries, which is why they are declared as const. A new
 * entry also needs its own branch in the sheet's body, or the sheet opens with a title and no
 * content.
 */
export const contentSheetTabs = [
  { key: "notes", title: "笔记", Icon: NotebookText },
  { key: "about", title: "简介", Icon: Info },
  { key: "summary", title: "AI 摘要", Icon: Sparkles },
] as const;
export type ContentSheetTab = (typeof contentSheetTabs)[number]["key"];

/**
 * The refresh and translation props are not named when the component takes its props apart: they
 * travel as a group to EpisodeSummary. A prop added here without being named there would go along
 * with them.
 */
type PlaybackContentSheetProps = {
  tab: ContentSheetTab;
  playback: PlaybackData;
  /** The episode is being read again, or that has failed. */
  refreshing: boolean;
  refreshFailed: boolean;
  onRefresh: () => void;
  /** Shows the translation of a line. */
  onTranslate: (index: number) => void;
  /** In seconds. */
  onSeek: (time: number) => void;
  /** Whether the summary shows its translation, for as long as the player is open. */
  showTranslation: boolean;
  onShowTranslation: (shown: boolean) => void;
  onClose: () => void;
};

/** One of the texts around an episode. */
export function PlaybackContentSheet({
  tab,
  playback,
  onTranslate,
  onSeek,
  onClose,
  ...summary
}: PlaybackContentSheetProps) {
  const router = useRouter();
  const { episodeId, subtitleCues } = playback;
  // Every ContentSheetTab comes from this array, so the lookup finds its entry; the fallback is
  // there because find may return undefined as far as the type goes.
  const title = contentSheetTabs.find(({ key }) => key === tab)?.title ?? "";
  return (
    <MaterialSheet title={title} scrollable share="78%" done onClose={onClose}>
      {(dismiss) => {
        // Shared by the summary, the candidates and the notes, so that a seek from any of them
        // goes through dismiss and the learner gets back to the player.
        const seek = (time: number) => dismiss(() => onSeek(time));
        return (
          <BottomSheetScrollView contentContainerStyle={styles.content}>
            {tab === "about" && <About playback={playback} />}
            {tab === "summary" && (
              <>
                <EpisodeSummary highlights={playback.highlights} onSeek={seek} {...summary} />
                {episodeId && <EpisodeCandidates episodeId={episodeId} cues={subtitleCues} onSeek={seek} />}
              </>
            )}
            {tab === "notes" &&
              (episodeId ? (
                <EpisodeNotes
                  episodeId={episodeId}
                  onSeek={seek}
                  onOpenNote={(id, type) =>
                    dismiss(() => router.push({ pathname: "/note-detail", params: { id, type } }))
                  }
                />
              ) : (
                <SavedCues
                  playback={playback}
                  onChoose={(index) => dismiss(() => onTranslate(index))}
                  onOpenNotebook={() =>
                    dismiss(() => router.push({ pathname: "/(tabs)/learn", params: { tab: "sentences" } }))
                  }
                />
              ))}
          </BottomSheetScrollView>
        );
      }}
    </MaterialSheet>
  );
}

function About({ playback }: { playback: PlaybackData }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // The title is localized only when untitled is set. In the same way the description is localized
  // only when it is empty and the fixed notice stands in for it, which then cannot be selected
  // either.
  const { title, untitled, creator, language, level, description } = playback;
  // A language that is not in the list is shown by its raw value instead of being left out.
  const known = materialLanguages.find(({ value }) => value === language);
  // Empty parts are dropped before joining, so no stray separator appears: with no creator, an
  // unlisted language "xx" and level "B1" the line reads "xx · B1". If all three are empty, the
  // line is not drawn.
  const facts = [creator, known ? copy(known.label) : language, level].filter(Boolean).join(" · ");
  return (
    <>
      <Text localize={untitled} accessibilityRole="header" selectable style={kit.title}>
        {title}
      </Text>
      {facts && (
        <Text localize={false} style={kit.subtitle}>
          {facts}
        </Text>
      )}
      <Text localize={!description} selectable={Boolean(description)}>
        {description || "暂无简介"}
      </Text>
    </>
  );
}

/**
 * onChoose takes a position in the full subtitleCues array, not a position among the saved lines.
 */
type SavedCuesProps = {
  playback: PlaybackData;
  onChoose: (index: number) => void;
  onOpenNotebook: () => void;
};

/** The saved lines, for an episode that the server can't list notes of. */
function SavedCues({ playback, onChoose, onOpenNotebook }: SavedCuesProps) {
  const kit = useMobileStyles();
  const cues = playback.subtitleCues;
  // The map runs over all cues and skips the unsaved ones instead of filtering first, because the
  // index is passed on to onTranslate. If only the fourth line is saved, pressing it must give 3;
  // after a filter it would give 0. The button to the notebook is drawn even when nothing is
  // saved.
  return (
    <>
      {!cues.some(({ isSavedSentence }) => isSavedSentence) && <Text style={kit.subtitle}>暂无句子笔记</Text>}
      {cues.map(
        (cue, index) =>
          cue.isSavedSentence && (
            <PressableView key={cue.id} onPress={() => onChoose(index)}>
              <Surface>
                <Text localize={false}>{cue.text}</Text>
                {cue.translation && (
                  <Text localize={false} style={kit.subtitle}>
                    {cue.translation}
                  </Text>
                )}
              </Surface>
            </PressableView>
          ),
      )}
      <View style={styles.row}>
        <Pill label="打开句子笔记" onPress={onOpenNotebook} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: 14, paddingHorizontal: 20, paddingBottom: 20 },
  row: { flexDirection: "row" },
});
