import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { type ReaderDataRequest, readerDataOptions } from "./queries";

/** The text to show. A translation that cannot be loaded takes no text away: it comes without, and says so. */
export function useReaderData(request: ReaderDataRequest) {
  const asked = useQuery(readerDataOptions(request));
  const isUntranslated = asked.isError && !asked.data && request.targetLanguage !== undefined;
  const source = useQuery({
    ...readerDataOptions({ ...request, targetLanguage: undefined }),
    enabled: isUntranslated,
  });
  const untranslated = isUntranslated ? source.data : undefined;
  const withNotice = useMemo(
    () => untranslated && { ...untranslated, translationError: "文档译文加载失败。" },
    [untranslated],
  );
  const isPending = asked.isPending || (isUntranslated && source.isPending);
  const { error, isPlaceholderData, refetch } = asked;
  return { data: withNotice ?? asked.data, error, isPending, isPlaceholderData, refetch };
}
