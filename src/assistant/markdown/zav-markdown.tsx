import { type ComponentType, lazy, Suspense, useState } from "react";
import { Text } from "@/ui/text";
import type { MarkdownTextProps } from "./markdown-text";
import type { SelectableTextProps } from "./selectable-text";

// Converter and parser load with the first text that needs them.
const load = () => import("./converted-text");
let MarkdownText: ComponentType<MarkdownTextProps> = lazy(async () => ({
  default: (await load()).MarkdownText,
}));
const SelectableText = lazy(async () => ({ default: (await load()).SelectableText }));

/** For whoever knows that such texts are on their way. Else the first one shows with all its marks for a moment. */
export async function prepareMarkdown() {
  ({ MarkdownText } = await load());
}

/** A text in Markdown: a reply of the assistant, or what a learner wrote down. */
export function ZavMarkdown({ text, typed }: MarkdownTextProps) {
  const [Converted] = useState(() => MarkdownText);
  return (
    <Suspense fallback={<Text localize={false}>{text}</Text>}>
      <Converted text={text} typed={typed} />
    </Suspense>
  );
}

/** The same as a page of its own, in which any stretch can be selected. */
export const SelectableMarkdown = (props: SelectableTextProps) => (
  <Suspense>
    <SelectableText {...props} />
  </Suspense>
);
