/*
 * Lays out the back of a card: its meaning first, then the given actions, the sentence it came
 * from, the explanation, and rows that open further material. Vocabulary and sentence cards differ
 * in how the meaning is drawn, and only vocabulary has related words. The contents of the rows are
 * mounted when a row is opened, not with the card.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { ZavMarkdown } from "@/assistant/markdown/zav-markdown";
import { NoteSources } from "@/notebook/note-sources";
import { Text } from "@/ui/text";
import type { ReviewQueueCard } from "../review-records";
import { CardSection, cardText } from "./card-section";
import { CardSentence } from "./card-sentence";
import { Disclosure } from "./disclosure";
import { ReviewRelatedWords } from "./review-related-words";
import { VocabularyMeaning } from "./vocabulary-meaning";

type CardBackProps = {
  item: ReviewQueueCard;
  /** What else can be done with the card. On a small screen the meaning must show without scrolling. */
  actions: ReactNode;
};

/** What a card answers, and ways on from it. */
export function CardBack({ item, actions }: CardBackProps) {
  const { id, itemType, prompt, sourceSentence, sourceSentenceTranslation, explanation } = item;
  // An id that starts with "entry:" is no saved item. Such a card gets no row for its sources, and
  // its related words are looked up without a vocabularyId.
  const isSaved = !id.startsWith("entry:");
  // The context section also appears when only the translation exists, since CardSentence renders
  // nothing without a sentence.
  return (
    <>
      {itemType === "vocabulary" ? <VocabularyMeaning item={item} /> : <SentenceMeaning item={item} />}
      {actions}
      {(sourceSentence || sourceSentenceTranslation) && (
        <CardSection title="当前语境">
          <CardSentence item={item} />
          {sourceSentenceTranslation && (
            <Text localize={false} tone="muted">
              {sourceSentenceTranslation}
            </Text>
          )}
        </CardSection>
      )}
      {explanation && <ZavMarkdown text={explanation} />}
      <View>
        {itemType === "vocabulary" && (
          <Disclosure label="关联学习">
            <ReviewRelatedWords
              word={prompt}
              language={item.language ?? "en"}
              vocabularyId={isSaved ? id : undefined}
              sourceSentence={sourceSentence ?? undefined}
            />
          </Disclosure>
        )}
        {isSaved && (
          <Disclosure label="来源与语境">
            <NoteSources id={id} itemType={itemType} />
          </Disclosure>
        )}
      </View>
    </>
  );
}

/**
 * Shows the definition as the meaning when the translation is missing or empty, and a placeholder
 * when both are.
 */
function SentenceMeaning({ item: { pronunciation, translation, definition } }: { item: ReviewQueueCard }) {
  // The definition gets a line of its own only if the translation took this place; otherwise it
  // would appear twice.
  const meaning = translation || definition;
  return (
    <View style={{ gap: 8 }}>
      {pronunciation && (
        <Text localize={false} tone="muted">
          {pronunciation}
        </Text>
      )}
      {meaning ? (
        <Text localize={false} style={cardText.meaning}>
          {meaning}
        </Text>
      ) : (
        <Text style={cardText.meaning}>暂无释义</Text>
      )}
      {translation && definition && <Text localize={false}>{definition}</Text>}
    </View>
  );
}
