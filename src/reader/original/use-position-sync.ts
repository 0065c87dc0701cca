import { useQueryClient } from "@tanstack/react-query";
import { usePreventRemove } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { subscribeAppActive } from "@/platform/app-state";
import { withinLimit } from "@/platform/signals";
import { useStore } from "@/platform/use-store";
import {
  isReaderPositionStaged,
  saveStagedReaderPosition,
  stageReaderPosition,
} from "@/progress/progress-queue-instance";
import { cacheDocumentProgress, type ReaderProgressSession } from "@/progress/progress-version";
import { PositionSync } from "./position-sync";
import { savePosition } from "./queries";

type Reading = {
  ownerId: string | undefined;
  documentId: string;
  session: ReaderProgressSession;
  /** The book was opened from a copy: nobody expects the server to know the place at once. */
  isCopy: boolean;
};

/** Keeps the reader's place in step with the server, and the screen open while a place would be lost. */
export function usePositionSync({ ownerId, documentId, session, isCopy }: Reading) {
  const queryClient = useQueryClient();
  const [sync] = useState(
    () =>
      new PositionSync({
        ownerId,
        documentId,
        session,
        queue: { stage: stageReaderPosition, save: saveStagedReaderPosition },
        send: savePosition,
        onSaved: (saved) => ownerId && cacheDocumentProgress(queryClient, ownerId, documentId, saved),
      }),
  );
  const state = useStore(sync);
  const isLeaving = useSaveBeforeLeaving(sync, state.unsynced);

  const stop = useEffectEvent(() => sync.stop());
  useEffect(() => {
    const unsubscribe = subscribeAppActive((active) => {
      if (!active) void sync.save();
    });
    return () => {
      unsubscribe();
      stop();
    };
  }, [sync]);
  const isKept = sync.waiting !== undefined && isReaderPositionStaged(sync.waiting);
  const error = isCopy && isKept ? undefined : state.error;
  return { error, isLeaving, take: sync.take.bind(sync), save: sync.save.bind(sync) };
}

/** How long leaving waits for the server. What this device keeps is sent later anyway. */
const patienceMs = 3_000;

type Answer = "stay" | "retry" | "leave";

/** `isKept` says whether this device will send the position later. */
const askBeforeLeaving = (copy: (text: string) => string, isKept: boolean) =>
  new Promise<Answer>((answer) =>
    showAlert({
      title: copy("阅读位置未同步"),
      message: copy(
        isKept
          ? "可以重试同步，也可以离开，稍后自动同步。"
          : "阅读位置未能保存在本机。现在离开可能丢失这个位置。",
      ),
      buttons: [
        { text: copy("留下"), style: "cancel", onPress: () => answer("stay") },
        { text: copy("重试"), onPress: () => answer("retry") },
        { text: copy("离开"), onPress: () => answer("leave") },
      ],
    }),
  );

function useSaveBeforeLeaving<Saved>(sync: PositionSync<Saved>, unsynced: boolean) {
  const copy = useZavCopy();
  const [isLeaving, setLeaving] = useState(false);
  const leaving = useRef(false);

  async function leave(goOn: () => void) {
    // A second press would leave the screen behind this one, too.
    if (leaving.current) return;
    leaving.current = true;
    let answer: Answer = "retry";
    while (answer === "retry" && !sync.isStopped) {
      setLeaving(true);
      await withinLimit(patienceMs, () => sync.save()).catch(() => {});
      setLeaving(false);
      answer = sync.waiting ? await askBeforeLeaving(copy, isReaderPositionStaged(sync.waiting)) : "leave";
    }
    leaving.current = false;
    if (answer === "leave" && !sync.isStopped) goOn();
  }
  usePreventRemove(unsynced, ({ repeat }) => void leave(repeat));
  return isLeaving;
}
