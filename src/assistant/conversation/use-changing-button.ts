import { type RefObject, useLayoutEffect, useRef } from "react";

/** Longer than a double press takes. */
const momentMs = 500;

/** Lasts as long as its timer runs. Comparing times would not do: a busy phone reports a press late. */
type Moment = RefObject<ReturnType<typeof setTimeout> | undefined>;

function begin(moment: Moment) {
  clearTimeout(moment.current);
  moment.current = setTimeout(() => {
    moment.current = undefined;
  }, momentMs);
}

/** For a button that ends what it has just begun: the second half of a double press must not do so. */
export function useFirstPress() {
  const afterPress: Moment = useRef(undefined);
  return (action: () => void) => {
    if (afterPress.current) return;
    begin(afterPress);
    action();
  };
}

function useMomentAfter(isUnderWay: boolean) {
  const moment: Moment = useRef(undefined);
  // With the drawing, or a press could come between the two.
  useLayoutEffect(() => {
    if (isUnderWay) return () => begin(moment);
  }, [isUnderWay]);
  return moment;
}

/**
 * The composer's last button changes its meaning: send, stop, call, hang up. So does the one before it, which finishes a
 * dictation and begins the next. The second half of a double press must not trigger the next one.
 */
export function useChangingButton(isReplying: boolean, isSpeaking: boolean) {
  const firstPress = useFirstPress();
  const afterReply = useMomentAfter(isReplying);
  const afterVoice = useMomentAfter(isSpeaking);
  const press = (action: () => void) => () => firstPress(action);
  /** For what costs: a press that was meant to end a call or a dictation, and came too late, must not begin the next. */
  const pressToSpend = (action: () => void) => () => {
    if (!afterVoice.current) firstPress(action);
  };
  return {
    press,
    pressToSpend,
    /** Nor must one that was meant to stop a reply begin a call. */
    pressToCall: (action: () => void) => () => {
      if (!afterReply.current) pressToSpend(action)();
    },
  };
}
