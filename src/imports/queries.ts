/*
 * Wraps the calls that bring in a YouTube link, a Bilibili link or a local file as mutations. They
 * share one helper, which hands the query client to invalidateImportData once a call has
 * succeeded; a failed call skips that step. The caller passes only the link or the file.
 */
import { useQueryClient } from "@tanstack/react-query";
import { invalidateImportData } from "@/server/cache/invalidation";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { trpcClient } from "@/server/transport/procedure-client";
import { uploadLocalImport } from "./upload-local-import";

/** A mutation that brings material in: whatever shows material, tasks or credits is read anew behind it. */
function useImportMutation<Input, Answer>(mutationFn: (input: Input) => Promise<Answer>) {
  const queryClient = useQueryClient();
  return useSingleMutation({ mutationFn, onSuccess: () => invalidateImportData(queryClient) });
}

export const useCreateYoutubeImportMutation = () =>
  useImportMutation((sourceUrl: string) => trpcClient.episodeImports.createMineYoutube.mutate({ sourceUrl }));

export const useCreateBilibiliImportMutation = () =>
  useImportMutation((sourceUrl: string) =>
    trpcClient.episodeImports.createMineBilibili.mutate({ sourceUrl }),
  );

export const useCreateLocalImportMutation = () => useImportMutation(uploadLocalImport);
