/*
 * Folds the assistant's reasoning in and out. The Markdown is drawn only while open, so a closed
 * block costs no conversion.
 */
import { useState } from "react";
import { View } from "react-native";
import { Pill } from "@/ui/pill";
import { ZavMarkdown } from "../../markdown/zav-markdown";

type ReasoningProps = { text: string; streaming: boolean };

/** What the assistant thought before it answered, for those who want to know. */
export function Reasoning({ text, streaming }: ReasoningProps) {
  const [expanded, setExpanded] = useState(false);
  // Used only after streaming; until then the label is fixed, though a press still opens and
  // closes.
  const label = expanded ? "收起思考过程" : "查看思考过程";
  return (
    <View style={{ gap: 8 }}>
      <Pill
        label={streaming ? "思考中…" : label}
        aria-expanded={expanded}
        onPress={() => setExpanded(!expanded)}
      />
      {expanded && <ZavMarkdown text={text} />}
    </View>
  );
}
