import { useEffect, useEffectEvent } from "react";
import type { SharedImport } from "./share-intake";
import { removeStaged } from "./staged-files";

type Copying = {
  /** Whether the file is still wanted. A link that is shared meanwhile changes nothing about that. */
  isCurrent: () => boolean;
  end: () => void;
};

type IncomingShareOptions = {
  /** Tells one share from the next; absent when nothing was shared. */
  nonce: string | undefined;
  /** Whether the screen can take something in now. A share waits until it can. */
  ready: boolean;
  /** A shared file is being copied. */
  onCopy: () => Copying;
  onReceive: (shared: SharedImport) => void;
  onRefuse: (error: unknown) => void;
};

const loadIntake = () => import("./share-intake");

/** Shares already handled. A screen that is built anew still has the last one's number in its address. */
const taken = new Set<string>();

/** Takes each share once. */
export function useIncomingShare({ nonce, ready, onCopy, onReceive, onRefuse }: IncomingShareOptions) {
  const copy = useEffectEvent(onCopy);
  const receive = useEffectEvent(onReceive);
  const refuse = useEffectEvent(onRefuse);
  useEffect(() => {
    if (!ready || !nonce || taken.has(nonce)) return;
    let current = true;
    let copying: Copying | undefined;
    const take = async () => {
      const { receiveSharedImport } = await loadIntake();
      if (!current) return;
      taken.add(nonce);
      const shared = await receiveSharedImport(() => {
        copying = copy();
      });
      if (copying?.isCurrent() === false) return shared?.kind === "local" && removeStaged(shared.staging);
      // Android hands a plain text file over with nothing in it.
      if (!shared) throw new Error("无法读取分享的文件。");
      receive(shared);
    };
    take()
      .catch((error: unknown) => {
        if (copying?.isCurrent() ?? current) refuse(error);
      })
      .finally(() => copying?.end());
    return () => {
      current = false;
    };
  }, [nonce, ready]);
}
