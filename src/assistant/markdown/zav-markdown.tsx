import { lazy, Suspense } from "react";
import { Text } from "@/ui/text";

// Converter and parser load with the first text that needs them.
const MarkdownText = lazy(async () => ({ default: (await import("./markdown-text")).MarkdownText }));

/** A text in Markdown that came from outside: a reply of the assistant, or a note that keeps one. */
export function ZavMarkdown({ text }: { text: string }) {
  return (
    <Suspense fallback={<Text localize={false}>{text}</Text>}>
      <MarkdownText text={text} />
    </Suspense>
  );
}
