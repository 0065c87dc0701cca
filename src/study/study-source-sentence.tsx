import type { StyleProp, TextStyle } from "react-native";
import { Text } from "@/ui/text";
import { sentenceParts } from "./sentence-marks";

type StudySourceSentenceProps = {
  sentence: string;
  /** Empty: only what the server has marked stands out. */
  word: string;
  /** For its voice and its letter forms. */
  language?: string;
  style?: StyleProp<TextStyle>;
  highlightStyle?: StyleProp<TextStyle>;
};

/** A sentence of the learner's material with the learnt word in bold. */
export function StudySourceSentence(props: StudySourceSentenceProps) {
  const { sentence, word, language = "en", style, highlightStyle } = props;
  return (
    <Text localize={false} accessibilityLanguage={language} style={style}>
      {sentenceParts(sentence, word).map(({ text, marked }, index) =>
        marked ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: the parts of one sentence have nothing else to tell them apart
          <Text key={index} localize={false} style={[style, { fontWeight: "600" }, highlightStyle]}>
            {text}
          </Text>
        ) : (
          text
        ),
      )}
    </Text>
  );
}
