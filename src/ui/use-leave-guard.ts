import { usePreventRemove } from "expo-router";
import { useEffect, useRef } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";

/** Chinese copy. `stay` names the button that keeps the screen. */
type LeaveQuestion = { title: string; message: string; stay: string };

export const unsavedChanges: LeaveQuestion = {
  title: "修改尚未保存",
  message: "离开后，刚才的修改不会保留。",
  stay: "继续编辑",
};

/**
 * Asks before the learner leaves the screen while something would be lost by it. Gives the same question for what drops
 * the work and keeps the screen, such as closing a form.
 */
export function useLeaveGuard(unfinished: boolean, question: LeaveQuestion, onLeave?: () => void) {
  const copy = useZavCopy();
  const asking = useRef(false);
  const askFirst = (leave: () => void) => {
    if (!unfinished) return leave();
    // A second press may come before the question is there. Its own answer would leave the screen behind this one, too.
    if (asking.current) return;
    asking.current = true;
    const settle = () => {
      asking.current = false;
    };
    const goOn = () => {
      if (!asking.current) return;
      settle();
      onLeave?.();
      leave();
    };
    showAlert({
      title: copy(question.title),
      message: copy(question.message),
      buttons: [
        { text: copy(question.stay), style: "cancel", onPress: settle },
        { text: copy("离开"), onPress: goOn },
      ],
    });
  };
  // A save may end while the question is open, and close the screen: to leave would then close the one behind it.
  useEffect(
    () => () => {
      asking.current = false;
    },
    [],
  );
  usePreventRemove(unfinished, ({ repeat }) => askFirst(repeat));
  return askFirst;
}
