import { lazy, Suspense } from "react";
import { Text } from "@/ui/text";
import type { MarkdownTextProps } from "./markdown-text";

// Converter and parser load with the first text that needs them.
const MarkdownText = lazy(async () => ({ default: (await import("./markdown-text")).MarkdownText }));

/** A text in Markdown: a reply of the assistant, or what a learner wrote down. */
export function ZavMarkdown({ text, typed }: MarkdownTextProps) {
  return (
    <Suspense fallback={<Text localize={false}>{text}</Text>}>
      <MarkdownText text={text} typed={typed} />
    </Suspense>
  );
}
