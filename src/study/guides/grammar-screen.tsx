/*
 * Shows the grammar handbook: a row of pills to choose a topic, and below it the chosen topic's
 * summary and sections. The screen keeps just the slug of the choice in state and looks the topic
 * up again on each render. Whether the interface is Chinese is decided once at the top and handed
 * down, so that pills, headings and sections agree on the language. The texts carry their own
 * translations, which is why they are rendered with localize={false}.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";
import type { GrammarTopic } from "./grammar-topic";
import { getGrammarTopic, grammarTopics } from "./grammar-topics";

/** The handbook is written in Chinese and in English; every other interface language reads the English one. */
export function GrammarScreen() {
  // A prefix test, so "zh-CN" and any other Chinese variant read the Chinese text, while "de-DE"
  // gets the English one.
  const isChinese = useInterfaceLanguage().startsWith("zh");
  // The first topic is open at the start. Were the list empty, the slug would be undefined, the
  // lookup would find nothing and only the header would remain.
  const [slug, setSlug] = useState(grammarTopics[0]?.slug);
  const topic = getGrammarTopic(slug);
  // useBack is a hook although it is called inside the JSX; it has to stay outside any condition
  // so that the order of hooks is the same on each render.
  return (
    <Page>
      <Header
        title={isChinese ? "英语语法" : "English grammar"}
        localize={false}
        onBack={useBack("/(tabs)/learn")}
      />
      <SideBySide>
        {grammarTopics.map(({ slug: key, title, englishTitle }) => (
          <Pill
            key={key}
            label={isChinese ? title : englishTitle}
            localize={false}
            active={key === slug}
            onPress={() => setSlug(key)}
          />
        ))}
      </SideBySide>
      {topic && <Topic topic={topic} isChinese={isChinese} />}
    </Page>
  );
}

/**
 * Lays out one topic in the chosen language. The Chinese heading also carries the English term, as
 * in "名词 · Nouns"; the English heading stands alone. Heading levels 2 and 3 give assistive
 * technology the order of topic and section.
 */
function Topic({ topic, isChinese }: { topic: GrammarTopic; isChinese: boolean }) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  // The two lists differ in the type of their examples: objects with a note in Chinese, plain
  // strings in English. The typeof test below tells them apart, so both can share one layout.
  const sections = isChinese ? topic.sections : topic.englishSections;
  // A section may have no examples, hence the empty default. Keys come from the titles and the
  // English example texts, which must be unique among their siblings.
  return (
    <>
      <Surface emphasis>
        <Text localize={false} accessibilityRole="header" aria-level={2} style={styles.title}>
          {isChinese ? `${topic.title} · ${topic.englishTitle}` : topic.englishTitle}
        </Text>
        <Text localize={false} size="sm" style={[styles.body, { color: colors.mutedForeground }]}>
          {isChinese ? topic.summary : topic.englishSummary}
        </Text>
      </Surface>
      {sections.map(({ title, body, examples = [] }) => (
        <Surface key={title}>
          <Text localize={false} accessibilityRole="header" aria-level={3} style={kit.sectionTitle}>
            {title}
          </Text>
          <Text localize={false} size="sm" style={styles.body}>
            {body}
          </Text>
          {examples.map((example) =>
            typeof example === "string" ? (
              <Example key={example} english={example} />
            ) : (
              <Example key={example.english} {...example} />
            ),
          )}
        </Surface>
      ))}
    </>
  );
}

/**
 * The note is absent for readers of the English handbook, and its line is then left out. The
 * example is marked as English so that a screen reader can pronounce it as such inside a Chinese
 * interface.
 */
function Example({ english, chinese }: { english: string; chinese?: string }) {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  return (
    <View style={[styles.example, { backgroundColor: colors.secondary }]}>
      <Text localize={false} accessibilityLanguage="en" size="sm" style={styles.english}>
        {english}
      </Text>
      {chinese && (
        <Text localize={false} style={kit.meta}>
          {chinese}
        </Text>
      )}
    </View>
  );
}

/**
 * Only fixed measures belong here. Colours depend on the theme and are added at render time,
 * inside the components.
 */
const styles = StyleSheet.create({
  title: { fontSize: 20, lineHeight: 26, fontWeight: "800" },
  body: { lineHeight: 22 },
  example: { borderRadius: 10, paddingHorizontal: 12, paddingVertical: 10, gap: 4 },
  english: { fontWeight: "700", lineHeight: 21 },
});
