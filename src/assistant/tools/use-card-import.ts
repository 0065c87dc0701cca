/*
 * Lets a learner choose files from one page of a drive and import them through a single mutation.
 * Toggling fills a selection, start() sends the part of it that can be imported, and the answer
 * moves accepted files to the submitted list while refused ones stay selected. The receipts read
 * from the server are the second source: a file counts as taken if either source says so, which
 * covers an answer that got lost. The key of the receipts query is also the mutation key, so a new
 * mount of the same card still sees an import that is running.
 */
import { useIsMutating, useQueryClient } from "@tanstack/react-query";
import { randomUUID } from "expo-crypto";
import { useState } from "react";
import { documentFormatFromFileName } from "@/model/document-file-names";
import { withinLimit } from "@/platform/signals";
import { invalidateImportData } from "@/server/cache/invalidation";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { useMobileCreditRates } from "@/server/credits/queries";
import { useUserId } from "@/server/session/use-user-id";
import { trpcClient } from "@/server/transport/procedure-client";
import {
  ZAV_BAIDU_IMPORT_LIMIT,
  ZAV_BAIDU_SEARCH_PAGE_SIZE,
  type ZavBaiduFile,
  type ZavSearchBaiduNetdiskFilesOutput,
} from "../records/tool-baidu";
import {
  cardImportsQuery,
  failedFilesSchema,
  type ImportCard,
  readReceipts,
  useCardImports,
} from "./card-imports";

/** A page of the learner's drive. */
export type DriveResult = Extract<ZavSearchBaiduNetdiskFilesOutput, { status: "success" }>;

type DriveFileState = "imported" | "unsupported" | "selected" | "free";

/** The server looks at each file in the drive before it answers. */
const answerLimitMs = 60_000;

type CardImportOptions = { card: ImportCard; result: DriveResult | undefined; streaming: boolean };

/** Imports files of one card, each once, and follows them. */
export function useCardImport({ card, result, streaming }: CardImportOptions) {
  const cache = useQueryClient();
  const userId = useUserId();
  const imports = useCardImports(userId, card, result !== undefined && !streaming);
  const hasCredits = useMobileCreditRates().data?.mode === "credits";
  const [selection, select] = useState<readonly string[]>([]);
  const [submitted, setSubmitted] = useState<readonly string[]>([]);

  // Before the receipts load, an empty list stands in for them; the card stays blocked meanwhile
  // because imports.data is missing.
  const receipts = readReceipts(imports.data ?? { receipts: [], readAt: 0 });
  // One of these is enough to block. Credit rates that are still loading block too, since
  // hasCredits is false until they arrive.
  const isBlocked =
    streaming || !userId || !imports.data || imports.isError || receipts.isAwaited || !hasCredits;
  const isTaken = (fsId: string) => submitted.includes(fsId) || receipts.accepted.includes(fsId);
  // The order matters: an accepted file may still be in the selection after a lost answer, and
  // must read "imported" rather than "selected".
  const stateOf = ({ fsId, serverFilename, alreadyImported }: ZavBaiduFile): DriveFileState => {
    if (alreadyImported || isTaken(fsId)) return "imported";
    if (documentFormatFromFileName(serverFilename)?.format === "pdf") return "unsupported";
    return selection.includes(fsId) ? "selected" : "free";
  };
  const files = result?.files.slice(0, ZAV_BAIDU_SEARCH_PAGE_SIZE) ?? [];
  // Filtering by state, not by the raw selection, drops ids that have been taken since they were
  // chosen.
  const importable = files.filter((file) => stateOf(file) === "selected");

  const { queryKey } = cardImportsQuery(userId, card);
  const request = useSingleMutation({
    mutationKey: queryKey,
    mutationFn: async (chosen: readonly ZavBaiduFile[]) => {
      // start() does not check the upper limit, so a selection that is too large fails here,
      // before a request is sent, and shows up as the request's error.
      if (!result || isBlocked || chosen.length === 0 || chosen.length > ZAV_BAIDU_IMPORT_LIMIT)
        throw new Error("Import unavailable");
      const input = {
        card,
        attemptId: randomUUID(),
        accountId: result.accountId,
        files: chosen.map(({ fsId, thumbnailUrl }) => ({ fsId, thumbnailUrl })),
      };
      const reply = await withinLimit(answerLimitMs, (signal) =>
        trpcClient.storageConnections.createZavBaiduImports.mutate(input, { signal }),
      );
      return failedFilesSchema.parse(reply.failedFiles);
    },
    // If 7000004 and 7000005 were sent and 7000005 was refused, submitted gains 7000004 and the
    // selection becomes just 7000005.
    onSuccess: (failedFiles, chosen) => {
      const failed = failedFiles.map(({ fsId }) => fsId);
      const taken = chosen.map(({ fsId }) => fsId).filter((fsId) => !failed.includes(fsId));
      setSubmitted((earlier) => [...new Set([...earlier, ...taken])]);
      select(failed);
    },
    // The request lasts until the receipts are there: if only its answer was lost, they say so before the next press.
    onSettled: async () => {
      // Not awaited, so refreshing the other import data does not keep the card locked.
      void invalidateImportData(cache);
      await cache.invalidateQueries({ queryKey, exact: true });
    },
  });
  // Of this card, also from before it was scrolled out of view.
  const isRunning = useIsMutating({ mutationKey: queryKey, exact: true }) > 0;

  return {
    imports,
    receipts,
    files,
    stateOf,
    hasCredits,
    count: importable.length,
    locked: isBlocked || isRunning,
    // Where only the answer was lost, the files have been taken after all.
    failure: request.variables?.every(({ fsId }) => isTaken(fsId)) ? null : request.error,
    failedFiles: (request.data ?? receipts.failures).filter(({ fsId }) => !isTaken(fsId)),
    hasRecords: submitted.length > 0 || Boolean(imports.data?.receipts.length),
    toggle: (fsId: string) =>
      select((chosen) => (chosen.includes(fsId) ? chosen.filter((id) => id !== fsId) : [...chosen, fsId])),
    start: () => {
      // Both checks are needed: isBlocked knows the receipts and the account, isRunning knows a
      // request that has not settled yet.
      if (!isBlocked && !isRunning && importable.length > 0) request.mutate(importable);
    },
  };
}
