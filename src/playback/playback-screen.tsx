/*
 * Joins the episode named in the route to the shared player and lays out the page around it. The
 * query's data is handed to the player in an effect, and the player's page appears only once the
 * player holds that same episode; until then a loading or failure page stands in. State that must
 * survive this switch lives here and is passed down. Word lookup and assistant share one pane,
 * whose opening and closing is reported back here.
 */
import type { FlashListRef } from "@shopify/flash-list";
import { useIsFocused, useLocalSearchParams } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { useLookupAndAssistant } from "@/assistant/use-lookup-and-assistant";
import { WordLookup } from "@/dictionary/word-lookup";
import { CopyInstead } from "@/library/offline/copy-instead";
import { mobileZavEnabled } from "@/platform/build-flags";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { failureText } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { useBack } from "@/ui/use-back";
import { EpisodeAssistant } from "./components/episode-assistant";
import { PlaybackHeader } from "./components/playback-header";
import { PlayerPage } from "./components/player-page";
import { type PlaybackCue, useMobilePlaybackQuery } from "./player/playback-data";
import { usePlayback } from "./player/playback-provider";
import { useCueFollowing } from "./use-cue-following";

type PlaybackParameters = { id?: string; offline?: string; t?: string; end?: string };

/** Watching and listening with interactive subtitles. */
export function PlaybackScreen() {
  const { id, offline, t, end } = useLocalSearchParams<PlaybackParameters>();
  const { nativeSubtitleLanguage, targetLanguage } = useLearningPreferences();
  // Only the exact value "1" asks for the offline copy.
  const isCopy = offline === "1";
  const query = useMobilePlaybackQuery(id, nativeSubtitleLanguage, isCopy);
  const { playback, mediaFailed, selectPlayback, releasePlayback } = usePlayback();
  const focused = useIsFocused();
  const back = useBack("/(tabs)/library");
  const { data, unavailable } = query;
  // The player is shared, so it may still hold another episode than the one this screen has
  // loaded.
  const currentPlayback = data !== undefined && playback?.episodeId === data.episodeId;
  // Shared by two users: the page attaches it to the list, and the following logic uses it.
  const list = useRef<FlashListRef<PlaybackCue>>(null);
  // These outlast the player's page, which gives way while another episode is visited: a link's moment is not taken
  // again, and what the learner has chosen still holds.
  const following = useCueFollowing({ id, data, currentPlayback, focused, list, moment: t, end });
  // The whole pair of value and setter is passed on, here and in the next line.
  const focusMode = useState(false);
  const summaryTranslation = useState(false);
  // Stays at zero until the page reports its size through `onArea`, so the pane sizes mean nothing
  // before that.
  const [area, setArea] = useState({ width: 0, height: 0 });
  // `width` is what two panes share once the gap is taken off. If 1000 remain, the assistant takes
  // 600 when it stands inline.
  const panes = {
    wide: area.width >= adaptiveLayout.playbackBreakpoint,
    width: area.width - adaptiveLayout.paneGap,
    height: area.height,
  };
  // Kept with its episode, so that a question asked in one is not offered as the opening question
  // in another.
  const [question, setQuestion] = useState({ episodeId: "", text: "" });
  const { lookup, assistant, pane } = useLookupAndAssistant(panes.wide);

  // Unavailability comes first: data that is still at hand must not put a withdrawn episode back
  // into the player. Selecting also needs focus, so a screen lying beneath another does not take
  // the player from it.
  useEffect(() => {
    if (id && unavailable) releasePlayback(id);
    else if (id && focused && data) selectPlayback(data);
  }, [id, focused, data, unavailable, releasePlayback, selectPlayback]);

  // Stores the question before presenting the assistant, which receives it as `initialQuestion`.
  function ask(text: string) {
    setQuestion({ episodeId: data?.episodeId ?? "", text });
    assistant.current?.present();
  }
  // The check for null is there for the type checker; an episode id that matches already implies a
  // playback.
  const isThere = data !== undefined && playback !== null && currentPlayback;
  // Once the page is up, the media decides whether something failed; before that, the query does.
  // An unavailable episode is not counted, so no offline copy is offered in its place.
  const hasFailed = isThere ? mediaFailed : query.error !== null && !unavailable;
  return (
    <>
      {id && !isCopy && hasFailed && <CopyInstead kind="episode" id={id} />}
      {isThere ? (
        <WordLookup
          ref={lookup}
          contextFirst
          source={{ episodeId: data.episodeId, episodeName: data.title }}
          sourceLanguage={targetLanguage}
          translationLanguage={nativeSubtitleLanguage}
          onOpenChange={(open) => {
            // Opening the lookup holds the place in the subtitles, and closing it ends the
            // selection that led to it.
            pane.reportsTo("lookup")(open);
            if (open) following.holdPlace();
            else following.finishSelection();
          }}
        >
          <PlayerPage
            query={query}
            data={data}
            playback={playback}
            focused={focused}
            following={following}
            focusMode={focusMode}
            summaryTranslation={summaryTranslation}
            list={list}
            panes={panes}
            isCopy={isCopy}
            assistantOpen={pane.guest === "assistant"}
            onArea={setArea}
            onAsk={ask}
            onBack={back}
          />
        </WordLookup>
      ) : (
        <MissingPlayer id={id} query={query} isCopy={isCopy} onBack={back} />
      )}
      {/* It outlasts the player's page, too: who comes back from another episode finds the conversation again. */}
      {mobileZavEnabled && data && (
        <EpisodeAssistant
          ref={assistant}
          data={data}
          activeCueIndex={following.activeCueIndex}
          inline={panes.wide}
          inlineWidth={panes.width * 0.6}
          initialQuestion={question.episodeId === data.episodeId ? question.text : ""}
          onOpenChange={pane.reportsTo("assistant")}
        />
      )}
    </>
  );
}

/**
 * Without an id there is nothing to fetch, so the page names the missing id and offers no retry.
 */
type MissingPlayerProps = {
  id?: string;
  query: ReturnType<typeof useMobilePlaybackQuery>;
  isCopy: boolean;
  onBack: () => void;
};

/** Until there is something to play. */
function MissingPlayer({ id, query, isCopy, onBack }: MissingPlayerProps) {
  // Data that has arrived but is not yet in the player still counts as loading, which bridges the
  // time until the effect has selected it. A retry after a failure counts through `isFetching`.
  // The id is checked first, so that a missing one does not show as endless loading.
  const loading = Boolean(id) && (query.isPending || query.isFetching || query.data !== undefined);
  return (
    <PageFrame>
      <PlaybackHeader onBack={onBack} />
      {loading ? (
        <DataState loading skeleton="player" title="正在加载播放内容" detail="正在读取媒体地址和字幕。" />
      ) : (
        <DataState
          title={id ? "播放内容加载失败" : "缺少播放内容 ID"}
          detail={
            isCopy && query.error
              ? failureText(query.error)
              : "请返回资料库重新打开，或检查 API 服务和登录状态。"
          }
          onRetry={id ? () => void query.refetch() : undefined}
        />
      )}
    </PageFrame>
  );
}
