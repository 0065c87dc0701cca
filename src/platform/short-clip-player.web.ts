import type { ShortClipEvents } from "./short-clip-player";
import { endSoundTurn, takeSoundTurn } from "./sound-turn";

/** In a browser a plain sound element does: it stays out of the page, and so out of the system's media controls. */
export function playShortClip(url: string, { onEnd, onError }: ShortClipEvents) {
  let ended = false;
  const report = (event: () => void) => () => {
    if (!ended) event();
  };
  takeSoundTurn(onEnd);
  const audio = new Audio(url);
  audio.onended = report(onEnd);
  // A refused start is reported here, a broken source in both places; the first report ends the clip.
  audio.play().catch(report(onError));
  audio.onerror = report(onError);
  return () => {
    ended = true;
    endSoundTurn(onEnd);
    audio.pause();
    audio.removeAttribute("src");
  };
}
