/*
 * Draws the phone's video view around the one shared native player and passes picture-in-picture
 * changes to the caller as a boolean. Commands go the other way, through the handle in `ref`. Full
 * screen is switched off in the view itself, while the system's buttons appear only on request.
 */
import { isPictureInPictureSupported, VideoView } from "expo-video";
import { type Ref, useImperativeHandle, useRef } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { nativePlayer } from "./media-player";
import type { MediaPlayer } from "./media-player-contract";

export type MediaViewHandle = {
  startPictureInPicture(): Promise<void>;
  stopPictureInPicture(): Promise<void>;
};

export type MediaViewProps = {
  ref?: Ref<MediaViewHandle>;
  /**
   * Not read by this view, which takes the shared native player; the browser's view finds its
   * element by it.
   */
  player: MediaPlayer;
  /** The system's own buttons, for the full screen. */
  controls?: boolean;
  onPictureInPictureChange: (shown: boolean) => void;
  onLayout?: () => void;
  style?: StyleProp<ViewStyle>;
};

export const supportsPictureInPicture = isPictureInPictureSupported;

/** Shows the picture of the app's player, whole and undistorted. */
export function MediaView({
  ref,
  controls = false,
  onPictureInPictureChange,
  onLayout,
  style,
}: MediaViewProps) {
  const view = useRef<VideoView>(null);
  useImperativeHandle(ref, () => ({
    // Resolves without doing anything while no view is mounted, and turns a thrown error into a
    // rejection.
    startPictureInPicture: async () => view.current?.startPictureInPicture(),
    stopPictureInPicture: async () => view.current?.stopPictureInPicture(),
  }));
  return (
    <VideoView
      ref={view}
      player={nativePlayer()}
      nativeControls={controls}
      contentFit="contain"
      fullscreenOptions={{ enable: false }}
      allowsPictureInPicture
      onPictureInPictureStart={() => onPictureInPictureChange(true)}
      onPictureInPictureStop={() => onPictureInPictureChange(false)}
      onLayout={onLayout}
      style={style}
    />
  );
}
