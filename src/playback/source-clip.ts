/** What a clip needs of the player. */
export type ClipPlayer = {
  readonly status: string;
  currentTime: number;
  play(): void;
  pause(): void;
  on(event: "statusChange" | "timeUpdate", listener: () => void): () => void;
};

/** The stretch that a link names by two texts in seconds, if they make one. */
export function clipRange(start: string | undefined, end: string | undefined) {
  if (!start || !end) return null;
  const range = { start: Number(start), end: Number(end) };
  return range.start >= 0 && Number.isFinite(range.end) && range.end > range.start ? range : null;
}

type Clip = {
  player: ClipPlayer;
  start: number;
  end: number;
  /** Takes the player to the start, as a mere visit. */
  visitPlace: (start: number, end: number) => void;
  /** From here on the clip counts as played. */
  onBegin: () => void;
};

/**
 * Plays one stretch as soon as the player is ready, and pauses at its end. `cancel` leaves the player alone from
 * then on; `stop` also pauses a clip that is still playing.
 */
export function playSourceClip({ player, start, end, visitPlace, onBegin }: Clip) {
  let state: "waiting" | "playing" | "over" = "waiting";
  const goToStart = () => {
    onBegin();
    visitPlace(start, end);
  };
  const begin = () => {
    if (state !== "waiting" || player.status !== "readyToPlay") return;
    state = "playing";
    goToStart();
    player.play();
  };
  const finish = () => {
    if (state === "playing") player.pause();
    state = "over";
  };
  const subscriptions = [
    player.on("statusChange", begin),
    player.on("timeUpdate", () => {
      if (state === "playing" && player.currentTime >= end) finish();
    }),
  ];
  begin();
  return {
    cancel: () => {
      // A learner who presses play while the media still load wants to hear the link's place, not the one from before.
      if (state === "waiting") goToStart();
      state = "over";
    },
    stop() {
      for (const unsubscribe of subscriptions) unsubscribe();
      finish();
    },
  };
}
