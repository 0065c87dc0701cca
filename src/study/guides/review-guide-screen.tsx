/*
 * Shows the review guide as a page of titled sections, in the learner's interface language. The
 * screen picks one guide by language and hands pieces of it to a few small components: Line for a
 * paragraph, Explanation for a bold title above a paragraph, and Numbered for steps. Only two
 * parts respond to a press besides the header: Questions, which keeps the open answer in its own
 * state, and Sources, which opens an outside address and shows an alert when that fails.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import type { ReviewGuide } from "@/i18n/review-guide/review-guide";
import { reviewGuides } from "@/i18n/review-guide/review-guides";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { supportedLanguages } from "@/model/app-language";
import { showAlert } from "@/platform/alerts";
import { reviewGuideSources } from "@/platform/build-settings";
import { openAddress } from "@/platform/open-address";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useBack } from "@/ui/use-back";

/**
 * The order here is the order on the page. Each key is looked up both in the guide's labels and in
 * reviewGuideSources, so a new source needs an entry in both.
 */
const sources = ["fluentForever", "fsrs", "ratings", "faq"] as const;
/**
 * Sets which questions appear and in what order; an entry in the guide's faq that is not named
 * here is not drawn.
 */
const questions = ["repeat", "states", "long", "late", "day"] as const;

/** The guide's texts are complete in each language, so they are drawn as they are. */
export function ReviewGuideScreen() {
  const interfaceLanguage = useInterfaceLanguage();
  // Searching the supported list narrows the interface language to a key that reviewGuides can be
  // indexed with. A language outside the list falls back to the English guide.
  const language = supportedLanguages.find((code) => code === interfaceLanguage) ?? "en-US";
  const guide = reviewGuides[language];
  const { ratings, diagrams } = guide;
  // Not to be confused with ratings above: rating holds the texts of one worked example, while
  // ratings holds a title and body for each answer button. The example section draws on both.
  const { flow, entry, rating, day } = diagrams;
  // The figures 8, 7 and 10 and the sample word "abandon" are written into this markup, not into
  // the guides, so the surrounding texts in every language have to agree with them.
  return (
    <Page>
      <Header title={guide.title} localize={false} onBack={useBack("/review")} />
      <Line text={guide.subtitle} />
      <TitledSurface localize={false} title={guide.whatTitle}>
        <Line text={guide.what} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.whyTitle}>
        <Line text={guide.foundation} />
        {Object.values(guide.why).map((reason) => (
          <Explanation key={reason.title} {...reason} />
        ))}
        <Line text={guide.retention} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.howTitle}>
        <Numbered steps={Object.values(guide.steps)} />
      </TitledSurface>
      <TitledSurface localize={false} title={flow.title}>
        <Numbered steps={[flow.new, flow.first, flow.learning]} />
        <Line text={flow.repeat} />
        <Explanation title={flow.masteredTitle} body={flow.mastered} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.entryTitle}>
        <Explanation title={guide.dailyTitle} body={guide.dailyBody} />
        <Explanation title={guide.bookTitle} body={guide.bookBody} />
        <Line text={guide.firstRating} />
      </TitledSurface>
      <TitledSurface localize={false} title={entry.title}>
        <Explanation title={entry.daily} body={entry.remaining} />
        <Line text={`8 · ${entry.notebook}`} />
        <Line text={`+ 7 · ${entry.fill}`} />
        <Line text={entry.order} />
        <Explanation title={entry.book} body={`10 · ${entry.ten}`} />
        <Line text={entry.extra} />
        <Line text={entry.shared} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.ratingTitle}>
        <Line text={guide.simpleTitle} />
        <Explanation {...ratings.again} />
        <Explanation {...ratings.good} />
        <Explanation title={guide.fullTitle} body={guide.fullBody} />
        <Explanation {...ratings.hard} />
        <Explanation {...ratings.easy} />
        <Line text={guide.hardTip} />
      </TitledSurface>
      <TitledSurface localize={false} title={rating.title}>
        <Explanation title={rating.question} body={`abandon — ${rating.prompt}`} />
        <Line text={rating.reveal} />
        <Explanation title={rating.answer} body={`abandon — ${rating.meaning}`} />
        <Line text={`${ratings.again.title} · ${rating.againTime}`} />
        <Line text={`${ratings.good.title} · ${rating.goodTime}`} />
        <Line text={rating.note} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.planTitle}>
        <Line text={guide.planBody} />
        <Line text={guide.planExample} />
        <Line text={guide.planTip} />
      </TitledSurface>
      <TitledSurface localize={false} title={day.title}>
        <Line text={day.subtitle} />
        {[day.before, day.boundary, day.after].map(({ time, body }) => (
          <Explanation key={time} title={time} body={body} />
        ))}
        <Line text={day.result} />
        <Line text={day.long} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.faqTitle}>
        <Questions faq={guide.faq} />
      </TitledSurface>
      <TitledSurface localize={false} title={guide.sourcesTitle}>
        <Line text={guide.sourcesNote} />
        <Sources labels={guide.sources} />
      </TitledSurface>
    </Page>
  );
}

function Line({ text }: { text: string }) {
  return (
    <Text localize={false} size="sm" style={styles.line}>
      {text}
    </Text>
  );
}

/**
 * Reasons, steps and ratings from the guide are passed on in this shape, which is why they can be
 * spread straight into Explanation.
 */
type ExplanationProps = { title: string; body: string };

function Explanation({ title, body }: ExplanationProps) {
  return (
    <View style={styles.explanation}>
      <Text localize={false} size="sm" style={styles.strong}>
        {title}
      </Text>
      <Line text={body} />
    </View>
  );
}

/**
 * The number comes from the position in the array, so the third step titled "Rate" reads "3.
 * Rate". For steps made with Object.values, the property order in the guide therefore decides the
 * numbering. Titles serve as React keys and must differ within one list.
 */
const Numbered = ({ steps }: { steps: ExplanationProps[] }) =>
  steps.map(({ title, body }, index) => (
    <Explanation key={title} title={`${index + 1}. ${title}`} body={body} />
  ));

/** One answer is open at a time. */
function Questions({ faq }: { faq: ReviewGuide["faq"] }) {
  // Holds the key of the open question, or undefined when all are closed, as at the start.
  const [open, setOpen] = useState<string>();
  // With "long" open, pressing "late" stores "late" and so closes the other; pressing "late" again
  // stores undefined.
  return questions.map((key) => (
    <View key={key}>
      <PressableView
        aria-expanded={key === open}
        onPress={() => setOpen(key === open ? undefined : key)}
        style={styles.row}
      >
        <Text localize={false} size="sm" style={styles.strong}>
          {faq[key].question}
        </Text>
      </PressableView>
      {key === open && <Line text={faq[key].answer} />}
    </View>
  ));
}

function Sources({ labels }: { labels: ReviewGuide["sources"] }) {
  const copy = useZavCopy();
  // A rejected openAddress ends in an alert here, so the press handler can drop the promise with
  // void without leaving that rejection unhandled.
  const open = (address: string) =>
    openAddress(address).catch(() =>
      showAlert({
        title: copy("无法打开链接", "Could not open link"),
        message: copy("请稍后重试。", "Please try again."),
        buttons: [],
      }),
    );
  return sources.map((key) => (
    <PressableView
      key={key}
      role="link"
      onPress={() => void open(reviewGuideSources[key])}
      style={styles.row}
    >
      <Text localize={false} size="sm" tone="primary" style={styles.link}>
        {labels[key]}
      </Text>
    </PressableView>
  ));
}

/**
 * The minimum height of 44 gives a question or link of a single short line a target large enough
 * for a finger.
 */
const styles = StyleSheet.create({
  line: { lineHeight: 22 },
  strong: { fontWeight: "700", lineHeight: 22 },
  explanation: { gap: 6 },
  row: { minHeight: 44, justifyContent: "center" },
  link: { textDecorationLine: "underline" },
});
