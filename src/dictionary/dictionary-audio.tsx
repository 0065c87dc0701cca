/*
 * Connects a play button to a clip that lives as long as the component does. The clip reports its
 * state through a setter, and that state decides the label, the icon and the error line. Leaving
 * the screen, unmounting or sending the app to the background stops the sound. A caller may also
 * let the button start by itself, which goes through the same press as a tap.
 */
import { useIsFocused } from "expo-router";
import Pause from "lucide-react-native/icons/pause";
import Volume2 from "lucide-react-native/icons/volume-2";
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import { isAppActive, subscribeAppActive } from "@/platform/app-state";
import { playShortClip } from "@/platform/short-clip-player";
import { IconButton } from "@/ui/icon-button";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { createDictionaryClip, idleClip } from "./dictionary-clip";
import { type AudioRequest, findDictionaryAudio } from "./queries";

const playLabels = { uk: "播放英式发音", us: "播放美式发音" };

type MobileDictionaryAudioProps = AudioRequest & {
  /** Read once: give the button a new key for another sound. */
  audioUrl?: string | null;
  /** Asked whenever the button could play by itself; the caller knows whether it has played already. */
  requestAutoPlay?: () => boolean;
  variant?: "text" | "icon";
};

/** Plays a word. One button in the whole app sounds at a time, and none while its screen is out of view. */
export function MobileDictionaryAudio({
  word,
  dictionaryEntryId,
  accent,
  audioUrl,
  requestAutoPlay,
  variant = "text",
}: MobileDictionaryAudioProps) {
  const { colors } = useThemeColors();
  const focused = useIsFocused();
  const [{ status, error }, show] = useState(idleClip);
  // Created once in the state initialiser, because the clip holds the running sound and the
  // address it has found; a new one at each render would lose both.
  const [clip] = useState(() => createDictionaryClip({ url: audioUrl, play: playShortClip, onChange: show }));
  // The search is handed over as a function, so it runs only if the clip has no address yet.
  const press = () => clip.press(() => findDictionaryAudio({ word, dictionaryEntryId, accent }));

  // The cleanup runs on loss of focus and on unmount. Stopping also makes the clip ignore an
  // address that is still being fetched.
  useEffect(() => {
    if (!focused) return;
    const unsubscribe = subscribeAppActive((active) => {
      if (!active) clip.stop();
    });
    return () => {
      unsubscribe();
      clip.stop();
    };
  }, [focused, clip]);

  // An effect event sees the latest status and callback without restarting the effect below. The
  // callback is asked last: while the button is busy or the app inactive, the caller isn't asked
  // and its one chance isn't used up.
  const playByItself = useEffectEvent(() => {
    if (status === "idle" && isAppActive() && requestAutoPlay?.()) void press();
  });
  // Reduced to a boolean, so a caller that passes a new function at each render doesn't schedule
  // another start.
  const mayPlayByItself = requestAutoPlay !== undefined;
  useEffect(() => {
    if (!mayPlayByItself) return;
    // Waits for the next frame; a button that is unmounted before then never starts.
    const frame = requestAnimationFrame(() => playByItself());
    return () => cancelAnimationFrame(frame);
  }, [mayPlayByItself]);

  const playing = status === "playing";
  const label =
    status === "loading" ? "正在加载发音…" : playing ? "暂停发音" : accent ? playLabels[accent] : "播放发音";
  // Locked while loading or for a blank word, but not while playing, since that press is what
  // stops the sound.
  const control = { label, disabled: status === "loading" || !word.trim(), onPress: () => void press() };
  return (
    <View style={styles.column}>
      {variant === "icon" ? (
        <IconButton {...control} variant="inline" Icon={playing ? Pause : Volume2} color={colors.primary} />
      ) : (
        <Pill {...control} active={playing} />
      )}
      {error && (
        <Text role="alert" size="xs" tone="danger">
          {error}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { alignItems: "flex-start", gap: 4 },
});
