import { useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { type ReaderDataRequest, readerDataOptions } from "./queries";
import type { MobileReaderData } from "./records/reader-data";

/** What has no name is called by its number and kind, in the learner's language. */
function named(data: MobileReaderData, copy: (text: string) => string): MobileReaderData {
  const { isBook, title, sections } = data;
  const nameOf = (number: number) =>
    isBook ? fillCopy("第 {chapter} 章", { chapter: number }) : fillCopy("第 {number} 节", { number });
  return {
    ...data,
    title: title || copy(isBook ? "无标题书籍" : "无标题文档"),
    sections: sections.map((section, index) =>
      section.title ? section : { ...section, title: copy(nameOf(index + 1)) },
    ),
  };
}

/** The text to show. A translation that cannot be loaded takes no text away: it comes without, and says so. */
export function useMobileReaderQuery(request: ReaderDataRequest) {
  const asked = useQuery(readerDataOptions(request));
  const isUntranslated = asked.isError && !asked.data && request.targetLanguage !== undefined;
  const source = useQuery({
    ...readerDataOptions({ ...request, targetLanguage: undefined }),
    enabled: isUntranslated,
  });
  const untranslated = isUntranslated ? source.data : undefined;
  const copy = useZavCopy();
  const data = useMemo(() => {
    if (untranslated) return named({ ...untranslated, translationError: "文档译文加载失败。" }, copy);
    return asked.data && named(asked.data, copy);
  }, [untranslated, asked.data, copy]);
  const isPending = asked.isPending || (isUntranslated && source.isPending);
  const { error, isPlaceholderData, refetch } = asked;
  return { data, error, isPending, isPlaceholderData, refetch };
}
