import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { createNarrationPlayer } from "@/platform/media-player";
import { usePlayback } from "@/playback/player/playback-provider";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { Narrator, type NarratorServices } from "./narrator";

type NarrationServices = Pick<NarratorServices, "title" | "onPlace" | "next" | "renew">;

/** The narrator of a screen. It falls silent while another screen is in front, and goes when this one does. */
export function useNarrator({ title, ...services }: NarrationServices) {
  const { player: mainPlayer } = usePlayback();
  const focused = useIsFocused();
  const stable = useStableFunctions(services);
  const [narrator] = useState(
    () => new Narrator({ player: createNarrationPlayer(), mainPlayer, title, ...stable }),
  );
  useEffect(() => () => narrator.dispose(), [narrator]);
  useEffect(() => narrator.setInFront(focused), [narrator, focused]);
  return narrator;
}
