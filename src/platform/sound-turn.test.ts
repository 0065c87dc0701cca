import { createListeners } from "./listeners";
import { endSoundTurn, isSoundTurnTaken, takeSoundTurn, takeTurnsWith } from "./sound-turn";

test("whatever begins silences what was heard, and only that", () => {
  const changes = createListeners();
  const player = {
    playing: false,
    on: (_event: string, listener: () => void) => changes.subscribe(listener),
    pause: () => turn(false),
  };
  const turn = (playing: boolean) => {
    player.playing = playing;
    changes.notify();
  };
  takeTurnsWith(player);
  turn(true);
  const clip = jest.fn();
  takeSoundTurn(clip);
  expect(player.playing).toBe(false);
  turn(true);
  expect(clip).toHaveBeenCalledTimes(1);
  // It ends late, when the turn is another's.
  endSoundTurn(clip);
  expect(isSoundTurnTaken()).toBe(true);
  turn(false);
  expect(isSoundTurnTaken()).toBe(false);
});
