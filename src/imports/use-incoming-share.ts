import { useEffect, useEffectEvent, useRef } from "react";
import type { SharedImport } from "./share-intake";
import { removeStagedShare } from "./share-staging";

type IncomingShareOptions = {
  /** Tells one share from the next; absent when nothing was shared. */
  nonce: string | undefined;
  /** Whether the screen can take something in now. A share waits until it can. */
  ready: boolean;
  onReceive: (shared: SharedImport) => void;
  onRefuse: (error: unknown) => void;
};

const loadIntake = () => import("./share-intake");

/** Takes each share once. */
export function useIncomingShare({ nonce, ready, onReceive, onRefuse }: IncomingShareOptions) {
  const taken = useRef<string>(undefined);
  const receive = useEffectEvent(onReceive);
  const refuse = useEffectEvent(onRefuse);
  useEffect(() => {
    if (!ready || !nonce || taken.current === nonce) return;
    let current = true;
    const take = async () => {
      const { receiveSharedImport } = await loadIntake();
      if (!current) return;
      taken.current = nonce;
      const shared = await receiveSharedImport();
      if (current && shared) receive(shared);
      else if (shared?.kind === "local") await removeStagedShare(shared.staging);
    };
    take().catch((error: unknown) => {
      if (current) refuse(error);
    });
    return () => {
      current = false;
    };
  }, [nonce, ready]);
}
