import { Component, type ComponentType, lazy, type PropsWithChildren, Suspense, useState } from "react";
import { Text } from "@/ui/text";
import type { MarkdownTextProps } from "./markdown-text";
import type { SelectableTextProps } from "./selectable-text";

// Converter and parser load with the first text that needs them.
const load = () => import("./converted-text");
let MarkdownText: ComponentType<MarkdownTextProps> = lazy(async () => ({
  default: (await load()).MarkdownText,
}));
const SelectableText = lazy(async () => ({ default: (await load()).SelectableText }));

/** To be called while such a text is on its way, or the first one shows with all its marks for a moment. */
export async function prepareMarkdown() {
  ({ MarkdownText } = await load());
}

const asWritten = (text: string) => <Text localize={false}>{text}</Text>;

/** A text that cannot be drawn, such as one of endless quotations, must not close the conversation around it for good. */
class Undrawable extends Component<PropsWithChildren<{ text: string }>, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override render() {
    return this.state.failed ? asWritten(this.props.text) : this.props.children;
  }
}

/** A text in Markdown: a reply of the assistant, or what a learner wrote down. */
export function ZavMarkdown({ text, typed }: MarkdownTextProps) {
  const [Converted] = useState(() => MarkdownText);
  return (
    <Undrawable text={text}>
      <Suspense fallback={asWritten(text)}>
        <Converted text={text} typed={typed} />
      </Suspense>
    </Undrawable>
  );
}

/** The same as a page of its own, in which any stretch can be selected. */
export const SelectableMarkdown = (props: SelectableTextProps) => (
  <Suspense>
    <SelectableText {...props} />
  </Suspense>
);
