import { useIsFocused, useRouter } from "expo-router";
import { useEffect } from "react";
import type { MaterialKind } from "@/model/material-kind";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { useOfflineDownloads } from "./queries";

/**
 * Stands where a material could not be loaded, and opens its copy if there is one. A learner who has saved it for a
 * time without a network need not look for it among the downloads.
 */
export function CopyInstead({ kind, id }: { kind: MaterialKind; id: string }) {
  const router = useRouter();
  const focused = useIsFocused();
  const { data: downloads } = useOfflineDownloads(useContentOwnerId());
  const isSaved = downloads?.some((copy) => copy.kind === kind && copy.id === id);
  useEffect(() => {
    if (isSaved && focused) router.setParams({ offline: "1" });
  }, [isSaved, focused, router]);
  return null;
}
