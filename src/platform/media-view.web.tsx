/*
 * Shows a player by moving its video element into a frame, as the element belongs to the player
 * and outlives the view. The layout effect attaches it with its listeners and styles, and its
 * cleanup parks it again if it is still in this frame. The handle looks the element up at each
 * call.
 */
import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import { mediaElementOf, parkMediaElement } from "./media-player.web";
import type { MediaViewProps } from "./media-view";

/**
 * Compared with `true` so that a browser without this property gives `false`, not `undefined`.
 */
export const supportsPictureInPicture = () => document.pictureInPictureEnabled === true;

/** Takes the player's element into its frame, and gives it back in time to go on playing. */
export function MediaView({
  ref,
  player,
  controls = false,
  onPictureInPictureChange,
  onLayout,
  style,
}: MediaViewProps) {
  const frame = useRef<View>(null);
  // Calls the latest callback without making it a dependency, so a new function from the parent
  // does not detach the element.
  const reportPictureInPicture = useEffectEvent(onPictureInPictureChange);
  useImperativeHandle(ref, () => ({
    async startPictureInPicture() {
      await mediaElementOf(player)?.requestPictureInPicture();
    },
    stopPictureInPicture: () => document.exitPictureInPicture(),
  }));

  useLayoutEffect(() => {
    const element = mediaElementOf(player);
    if (!element) return;
    const entered = () => reportPictureInPicture(true);
    const left = () => reportPictureInPicture(false);
    element.addEventListener("enterpictureinpicture", entered);
    element.addEventListener("leavepictureinpicture", left);
    element.controls = controls;
    Object.assign(element.style, { display: "block", width: "100%", height: "100%", objectFit: "contain" });
    // Appending moves the element, since a node has only one parent: it leaves the parking place
    // or another view's frame.
    (frame.current as unknown as HTMLElement | null)?.append(element);
    return () => {
      element.removeEventListener("enterpictureinpicture", entered);
      element.removeEventListener("leavepictureinpicture", left);
      element.controls = false;
      // A view that came after this one may hold the element already.
      if ((frame.current as unknown as HTMLElement | null)?.contains(element)) parkMediaElement(element);
    };
  }, [player, controls]);

  return <View ref={frame} onLayout={onLayout} style={style} />;
}
