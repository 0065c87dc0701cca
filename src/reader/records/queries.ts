import { queryOptions } from "@tanstack/react-query";
import { asRecord } from "@/model/record-fields";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";
import { documentReaderArtifactsSchema } from "./reader-artifacts";

/** The server's record of a document. The progress queue writes saved positions into the cached one. */
export const readerDocumentOptions = (ownerId: string | undefined, id: string | undefined) =>
  queryOptions({
    queryKey: mobileQueryKeys.readerDocument(ownerId, id),
    queryFn: async ({ signal }) => {
      if (!id) throw new Error("缺少阅读内容 ID。");
      return asRecord(await trpcClient.documents.get.query({ id }, { signal }));
    },
    enabled: Boolean(ownerId && id),
    // Another device may have read on since the record was cached, be it a moment ago.
    refetchOnMount: "always",
  });

export const readArtifactAddresses = async (
  documentId: string,
  targetLanguage?: string,
  signal?: AbortSignal,
) =>
  documentReaderArtifactsSchema.parse(
    await trpcClient.documents.getReaderArtifacts.query({ documentId, targetLanguage }, { signal }),
  );

export const readerArtifactsOptions = (
  ownerId: string | undefined,
  documentId: string,
  targetLanguage?: string,
) =>
  queryOptions({
    queryKey: mobileQueryKeys.readerArtifacts(ownerId, documentId, targetLanguage),
    queryFn: ({ signal }) => readArtifactAddresses(documentId, targetLanguage, signal),
  });
