/*
 * Fills the screen with a message that the account was deleted and one button to go on. It keeps
 * no state: `onLeave` belongs to the parent, which must stop rendering the notice. The polite live
 * region lets a screen reader announce the text.
 */
import { useTranslation } from "react-i18next";
import { View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { PrimaryButton } from "@/ui/button";
import { Text } from "@/ui/text";
import { Glow } from "./glow";
import { useScreenStyles } from "./login-styles";

/** Stands in the form's place after an account was deleted. */
export function DeletionNotice({ onLeave }: { onLeave: () => void }) {
  const styles = useScreenStyles();
  const { t } = useTranslation();
  return (
    <SafeAreaView style={styles.screen}>
      <Glow />
      <View style={styles.notice}>
        <Text aria-live="polite" localize={false} style={styles.noticeText}>
          {t("accountDeletion.success")}
        </Text>
        <PrimaryButton onPress={onLeave}>{t("accountDeletion.login")}</PrimaryButton>
      </View>
    </SafeAreaView>
  );
}
