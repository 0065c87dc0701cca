/*
 * Drives the selection hook with a fake player and checks what the end of a selection does to
 * playback and to the feed. `renderSelection` sets how things stand beforehand, and the tests then
 * start, disturb and finish a selection. Frozen cues and returns to playback land in one list, so
 * their order is checked too.
 */
import { renderHook } from "@testing-library/react-native";
import { createFakeMediaPlayer } from "./player/fake-media-player";
import {
  type SubtitleSelectionSession,
  useSubtitleSelectionPlayback,
} from "./use-subtitle-selection-playback";

type Selection = ReturnType<typeof useSubtitleSelectionPlayback>;

function renderSelection({ playing = true, followPaused = false }) {
  const { player, state } = createFakeMediaPlayer();
  if (playing) player.play();
  const done: string[] = [];
  const { result, rerender } = renderHook<Selection, { focused: boolean; episodeId: string }>(
    ({ focused, episodeId }) =>
      useSubtitleSelectionPlayback({
        episodeId,
        focused,
        currentPlayback: true,
        player,
        followPaused,
        // As the screen does it: whatever stops following during a selection counts as the learner's scrolling.
        pauseFollow() {
          // During the first `start` no session stands yet, so this leaves no mark. Were the
          // session set before the call, it would count as scrolled and "return" would be missing
          // from the first case.
          if (result.current.sessionRef.current) result.current.sessionRef.current.manualScroll = true;
        },
        returnToPlayback: () => done.push("return"),
        freezeCue: (id) => done.push(id),
      }),
    { initialProps: { focused: true, episodeId: "e" } },
  );
  // `selection` is a function because each render makes new closures; a kept result would still
  // see the old focus and episode.
  return { selection: () => result.current, rerender, state, done };
}

test.each<
  [string, Parameters<typeof renderSelection>[0], Partial<SubtitleSelectionSession>, string[], boolean]
>([
  ["goes on as it was", {}, {}, ["return"], true],
  ["stays paused if it was", { playing: false }, {}, ["return"], false],
  ["stays paused after a seek", {}, { canResume: false }, ["return"], false],
  ["goes on without the feed that the learner has scrolled", {}, { manualScroll: true }, [], true],
  ["goes on without a feed that did not follow", { followPaused: true }, {}, [], true],
])("after a selection playback %s", (_name, before, meanwhile, returned, plays) => {
  const { selection, state, done } = renderSelection(before);
  selection().start({ id: "1" });
  expect(state.playing).toBe(false);
  // Writes into the live session, in place of the scrolling or seeking that would have changed it.
  Object.assign(selection().sessionRef.current ?? {}, meanwhile);
  // A range that moves to another line belongs to the same pause.
  selection().start({ id: "2" });
  selection().finish();
  expect(done).toEqual(["1", "2", ...returned]);
  // The second `start` found the player already paused. Had it taken a new snapshot, `wasPlaying`
  // would be false and the first case would stay silent.
  expect(state.playing).toBe(plays);
});

test.each([
  { focused: false, episodeId: "e" },
  { focused: true, episodeId: "other" },
])("a selection that the learner has left behind changes nothing later: %j", (left) => {
  const { selection, rerender, state, done } = renderSelection({});
  selection().start({ id: "1" });
  rerender(left);
  // Back in the first place before finishing, so `finish` cannot refuse for want of focus or a
  // matching episode: only a session dropped on leaving keeps it quiet.
  rerender({ focused: true, episodeId: "e" });
  selection().finish();
  expect(done).toEqual(["1"]);
  expect(state.playing).toBe(false);
});
