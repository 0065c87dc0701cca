/*
 * Lets the learner choose which vocabulary tags are shown, with one row of pills for each group of
 * tags. The groups come from the dictionary site and the current choice from the shared learning
 * preferences. Nothing is held locally: a press goes to the preferences, and the pills follow when
 * the context changes. The same context says whether a save is running or has failed.
 */
import { StyleSheet, View } from "react-native";
import { mobileChinaDictionarySite } from "@/dictionary/dictionary-site";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import {
  availableDictionaryTagGroups,
  type DictionaryTagGroup,
  dictionaryTagVisible,
} from "@/model/dictionary-tags";
import { localizedWordbookCopy } from "@/model/wordbook-copy";
import { useLearningPreferences } from "@/preferences/learning-preferences-context";
import { AlertText } from "@/ui/alert-text";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";

/**
 * Typed over each group id, so a new group in the model doesn't compile until it has a heading
 * here.
 */
const headings: Record<DictionaryTagGroup["id"], string> = {
  cefr: "CEFR 等级",
  internationalExams: "留学考试",
  chinaExams: "中国考试",
};

/** Which of a word's tags are shown; older servers don't keep the choice. */
export function DictionaryTagPreferences() {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const preferences = useLearningPreferences();
  const { dictionaryTagVisibility, isSaving, saveError, setDictionaryTagVisibility } = preferences;
  // This return must stay below the hooks, since React needs them called in the same order on
  // every render.
  if (!preferences.supportsDictionaryTagVisibility) return null;
  return (
    <TitledSurface small title={copy("显示的词汇标签", "Visible vocabulary tags")} localize={false}>
      <Text localize={false} style={kit.meta}>
        {copy(
          "所选标签会在查词和卡片学习时显示。",
          "Selected tags appear when you look up words or study flashcards.",
        )}
      </Text>
      {availableDictionaryTagGroups(mobileChinaDictionarySite).map(({ id, tags }) => (
        <View key={id} style={styles.group}>
          <Text style={kit.meta}>{headings[id]}</Text>
          <SideBySide>
            {tags.map((tag) => {
              // A press sends the opposite of what is shown now. All pills are disabled during a
              // save, so a second press can't start from a choice that is still being stored. A
              // tag without localized copy falls back to capitals, so "abc" would read "ABC".
              const visible = dictionaryTagVisible(tag, mobileChinaDictionarySite, dictionaryTagVisibility);
              return (
                <Pill
                  key={tag}
                  label={localizedWordbookCopy(tag, language)?.label ?? tag.toUpperCase()}
                  localize={false}
                  active={visible}
                  disabled={isSaving}
                  onPress={() => setDictionaryTagVisibility(tag, !visible)}
                />
              );
            })}
          </SideBySide>
        </View>
      ))}
      {saveError && (
        <AlertText localize={false}>
          {copy("保存失败，请重试。", "Changes could not be saved. Try again.")}
        </AlertText>
      )}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({
  group: { gap: 8 },
});
