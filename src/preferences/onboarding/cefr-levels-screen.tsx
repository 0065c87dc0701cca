/*
 * Draws a guide to the CEFR levels: an introduction, then one card for each level with its name,
 * stage, description and exam lines. The interface language picks one set of texts, and cefrLevels
 * sets the order of the cards. Texts from that set are already in the right language and are
 * therefore marked localize={false}.
 */
import { StyleSheet, View } from "react-native";
import { type CefrGuideCopy, learningGuideCopy } from "@/i18n/learning-guide-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { supportedLanguages } from "@/model/app-language";
import { cefrLevels } from "@/model/cefr-levels";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";

/**
 * Goes by the first letter: "A2" is basic, "B1" independent, and whatever starts with neither A
 * nor B counts as proficient.
 */
const stageOf = (level: string, { stageBasic, stageIndependent, stageProficient }: CefrGuideCopy) =>
  level.startsWith("A") ? stageBasic : level.startsWith("B") ? stageIndependent : stageProficient;

/** What the six levels mean, in the interface language. */
export function CefrLevelsScreen() {
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  // Finding the language in the supported list also narrows its type to a key of the guide. A
  // language that is not in the list gets the English texts.
  const guide = learningGuideCopy.cefr[supportedLanguages.find((one) => one === language) ?? "en-US"];
  // useBack is a hook called within the JSX, so no return may come before this one.
  return (
    <Page compact>
      <Header title="CEFR 等级" onBack={useBack("/(tabs)/mine")} />
      <Surface emphasis>
        <Text localize={false} style={styles.paragraph}>
          {guide.intro}
        </Text>
        <Text localize={false} style={styles.paragraph}>
          {guide.tableDescription}
        </Text>
      </Surface>
      {cefrLevels.map((level) => {
        // The guide's keys are in lower case: "B1" reads guide.levels.b1. The cast is needed
        // because toLowerCase returns a plain string, so a level added to cefrLevels without texts
        // would pass the type check and fail here when it is taken apart.
        const { name, descriptor, exam, ielts } =
          guide.levels[level.toLowerCase() as keyof CefrGuideCopy["levels"]];
        return (
          <Surface key={level}>
            <View style={styles.heading}>
              <Pill label={level} localize={false} active />
              <View style={kit.rowCopy}>
                <Text accessibilityRole="header" aria-level={2} localize={false} style={kit.cardTitle}>
                  {name}
                </Text>
                <Text localize={false} style={kit.meta}>
                  {stageOf(level, guide)}
                </Text>
              </View>
            </View>
            <Text localize={false} style={styles.paragraph}>
              {descriptor}
            </Text>
            <View>
              <Text localize={false} style={kit.meta}>
                {exam}
              </Text>
              <Text localize={false} style={kit.meta}>
                {ielts}
              </Text>
            </View>
          </Surface>
        );
      })}
    </Page>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: "row", alignItems: "center", gap: 12 },
  paragraph: { fontSize: 15, lineHeight: 23 },
});
