/*
 * Shows the episode's picture in a small frame or in a full-screen modal, both fed by the same
 * shared player. Player events are copied into local state, which decides between video, cover and
 * sound-only notice, and which buttons are laid on top. The small video view and the full-screen
 * one are never mounted together. Picture-in-picture starts from the small view, so a request made
 * in full screen first closes the modal and is carried out when the small view has been laid out.
 */
import { Image } from "expo-image";
import { StatusBar } from "expo-status-bar";
import Headphones from "lucide-react-native/icons/headphones";
import Maximize from "lucide-react-native/icons/maximize";
import PictureInPicture from "lucide-react-native/icons/picture-in-picture-2";
import Play from "lucide-react-native/icons/play";
import X from "lucide-react-native/icons/x";
import { useRef, useState } from "react";
import { Modal, StyleSheet, View } from "react-native";
import { SafeAreaProvider, SafeAreaView } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { MediaView, type MediaViewHandle, supportsPictureInPicture } from "@/platform/media-view";
import { IconButton } from "@/ui/icon-button";
import { Text } from "@/ui/text";
import { stageColors } from "@/ui/theme-colors";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { WaitingRing } from "@/ui/waiting-ring";
import type { PlaybackData } from "../player/playback-data";
import { usePlayback } from "../player/playback-provider";
import { useMediaLoading } from "../use-media-loading";
import { usePlayerEvent } from "../use-player-event";
import { hasRenderableVideoTrack } from "../video-track";

type VideoHeroProps = { playback: PlaybackData; maxHeight: number };

/** The episode's picture: its video, or its cover where there is only sound. Made anew for every media address. */
export function VideoHero({ playback, maxHeight }: VideoHeroProps) {
  const { player } = usePlayback();
  // A video without an address counts as no video, so the frame falls back to the cover and the
  // notice.
  const isVideo = playback.mediaKind === "video" && playback.mediaUrl !== null;
  // Has three answers: undefined while the player names no tracks, false when none of them can be
  // rendered (an empty list included), and true when at least one can.
  const hasTrack = () => player.videoTracks?.some(hasRenderableVideoTrack);
  const [track, setTrack] = useState(hasTrack);
  // What is loaded already has been on the screen before.
  const [hasPicture, setHasPicture] = useState(track !== undefined);
  // Read once from the player, because playback may have begun before this component mounted; from
  // then on the event keeps it up to date.
  const [playing, setPlaying] = useState(() => player.playing);
  // Goes from false to "opening" on the press and to "open" when the modal reports that it is
  // shown. That report passes through `now && "open"`, so one that comes after closing cannot open
  // it again.
  const [fullScreen, setFullScreen] = useState<false | "opening" | "open">(false);
  usePlayerEvent(player, "playingChange", () => setPlaying(player.playing));
  usePlayerEvent(player, "sourceLoad", () => setTrack(hasTrack()));
  usePlayerEvent(player, "timeUpdate", () => setHasPicture(hasTrack() !== undefined));
  const loading = useMediaLoading();
  const copy = useZavCopy();
  // Any state but false counts as full screen for picture-in-picture, so "opening" is included.
  const { view, ...picture } = usePictureInPicture(fullScreen !== false, () => setFullScreen(false));

  // An unknown track still counts as video, so the view is mounted while the source loads; only a
  // definite false gives way to the cover.
  const showsVideo = isVideo && track !== false;
  // Stricter than `showsVideo`: full screen and picture-in-picture are offered only once a
  // renderable track is known.
  const confirmed = isVideo && track === true;
  // One element for two places, the corner of the small view and the top of the full screen;
  // `fullScreen` decides which of them is drawn.
  const pictureButton = confirmed && supportsPictureInPicture() && (
    <IconButton
      variant="player"
      Icon={PictureInPicture}
      color={stageColors.foreground}
      label={picture.shown ? "退出画中画" : "进入画中画"}
      aria-busy={picture.busy}
      disabled={picture.busy}
      onPress={picture.toggle}
    />
  );
  // Later children lie over earlier ones: the video, then the cover that hides its black start,
  // then the waiting ring, then the buttons. While the modal is up, the frame beneath holds the
  // sound-only view instead of a second video view on the same player.
  return (
    <View style={[styles.frame, { maxHeight }]}>
      {showsVideo && !fullScreen ? (
        <MediaView
          ref={view}
          player={player}
          onPictureInPictureChange={picture.setShown}
          onLayout={picture.onLayout}
          style={StyleSheet.absoluteFill}
        />
      ) : (
        <SoundOnly playback={playback} />
      )}
      {showsVideo && !hasPicture && playback.coverUrl && !fullScreen && (
        // The player is black until it has a picture.
        <Image
          source={{ uri: playback.coverUrl }}
          alt=""
          contentFit="cover"
          style={StyleSheet.absoluteFill}
        />
      )}
      {loading && (
        <View style={[StyleSheet.absoluteFill, styles.waiting]}>
          <WaitingRing accessibilityLabel={copy("正在加载…")} size={88} color={stageColors.foreground} />
        </View>
      )}
      {showsVideo && !playing && !fullScreen && (
        <IconButton
          Icon={Play}
          iconSize={28}
          filled
          color={stageColors.foreground}
          label="播放视频"
          onPress={() => player.play()}
          style={styles.play}
        />
      )}
      {confirmed && (
        <View style={styles.corner}>
          {!fullScreen && pictureButton}
          <IconButton
            variant="player"
            Icon={Maximize}
            color={stageColors.foreground}
            label="全屏播放"
            onPress={() => setFullScreen("opening")}
          />
        </View>
      )}
      {fullScreen && (
        <Modal
          animationType="fade"
          statusBarTranslucent
          supportedOrientations={["portrait", "landscape-left", "landscape-right"]}
          onShow={() => setFullScreen((now) => now && "open")}
          onRequestClose={() => setFullScreen(false)}
        >
          {/* An iPhone's full screen takes over the clock of the page beneath, until another look is asked for. */}
          {fullScreen === "open" && <StatusBar style="light" />}
          {/* What lies beneath does not turn with the phone, and would go on naming the insets of before. */}
          <SafeAreaProvider style={styles.fullScreen}>
            <SafeAreaView style={styles.fill}>
              <View style={styles.fill}>
                <MediaView
                  player={player}
                  controls
                  onPictureInPictureChange={picture.setShown}
                  style={styles.fill}
                />
                <View style={styles.top}>
                  {pictureButton}
                  <IconButton
                    variant="player"
                    Icon={X}
                    color={stageColors.foreground}
                    label="关闭全屏"
                    onPress={() => setFullScreen(false)}
                  />
                </View>
              </View>
            </SafeAreaView>
          </SafeAreaProvider>
        </Modal>
      )}
    </View>
  );
}

/** Picture-in-picture starts from the small view; asked for in the full screen, it waits until that view is back. */
function usePictureInPicture(fullScreen: boolean, leaveFullScreen: () => void) {
  const copy = useZavCopy();
  // Attached to the small view only, so it is null while the full screen or the sound-only view is
  // shown.
  const view = useRef<MediaViewHandle>(null);
  // Remembers a request across the change of views. A ref is enough, as nothing is drawn from it.
  const startsOnLayout = useRef(false);
  // Set by what the media views report and not by `toggle`, so it also follows a window that was
  // closed by other means than this button.
  const [shown, setShown] = useState(false);
  const { running, run } = useOneAtATime<"change">();

  // Does one of two things. In full screen it notes the request and leaves; in the small view it
  // starts or stops picture-in-picture, depending on `shown`.
  function toggle() {
    if (fullScreen) {
      // Must be set before leaving, because the layout of the returning view looks for it.
      startsOnLayout.current = true;
      return leaveFullScreen();
    }
    const { current } = view;
    if (!current) return;
    // The async wrapper turns an error thrown at once into a rejection too, so `report` handles
    // both kinds.
    const change = async () => (shown ? current.stopPictureInPicture() : current.startPictureInPicture());
    const report = () => showAlert({ title: copy("无法切换画中画，请重试。"), buttons: [] });
    void run("change", () => change().catch(report));
  }

  return {
    view,
    shown,
    setShown,
    busy: running !== undefined,
    toggle,
    // By the time the small view is laid out, `fullScreen` is false, so `toggle` takes its second
    // branch. The flag is cleared first; otherwise each later layout, such as after a rotation,
    // would toggle again.
    onLayout() {
      if (!startsOnLayout.current) return;
      startsOnLayout.current = false;
      toggle();
    },
  };
}

/**
 * The cover, slightly blurred, under a notice. With an address the notice says that there is only
 * audio; without one, that the media is not ready.
 */
function SoundOnly({ playback: { coverUrl, mediaUrl } }: { playback: PlaybackData }) {
  return (
    <View style={styles.fill}>
      {coverUrl && (
        <Image
          source={{ uri: coverUrl }}
          alt=""
          contentFit="cover"
          blurRadius={2}
          style={StyleSheet.absoluteFill}
        />
      )}
      <View style={[StyleSheet.absoluteFill, styles.notice]}>
        <Headphones size={34} color={stageColors.foreground} aria-hidden />
        <Text style={styles.noticeText}>{mediaUrl ? "当前仅提供音频" : "媒体尚未就绪"}</Text>
      </View>
    </View>
  );
}

/**
 * The play button is centred by its margins: placed at 50 % and pulled back by 32, half of its 64.
 * `waiting` ignores touches, since it covers the whole frame.
 */
const styles = StyleSheet.create({
  frame: {
    flexShrink: 1,
    width: "100%",
    aspectRatio: 16 / 9,
    alignSelf: "center",
    overflow: "hidden",
    borderRadius: 12,
    backgroundColor: stageColors.background,
  },
  fill: { flex: 1 },
  play: {
    position: "absolute",
    top: "50%",
    left: "50%",
    width: 64,
    height: 64,
    marginTop: -32,
    marginLeft: -32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 32,
    backgroundColor: stageColors.scrim,
  },
  waiting: { alignItems: "center", justifyContent: "center", pointerEvents: "none" },
  corner: {
    position: "absolute",
    right: 8,
    bottom: 8,
    flexDirection: "row",
    borderRadius: 12,
    backgroundColor: stageColors.scrim,
  },
  fullScreen: { backgroundColor: stageColors.background },
  top: { position: "absolute", top: 12, right: 12, flexDirection: "row" },
  notice: { alignItems: "center", justifyContent: "center", gap: 8, backgroundColor: stageColors.scrim },
  noticeText: { color: stageColors.foreground, fontSize: 14 },
});
