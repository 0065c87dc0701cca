/*
 * Shows the app's languages in a transparent modal placed by the anchor it is given. The parent
 * decides whether the menu is mounted: a choice, a press outside, the system's back action and the
 * accessibility escape gesture all just call `onClose`. The full-screen pressable comes before the
 * menu, so it lies beneath it and catches only presses that miss the menu.
 */
import { Modal, Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { AppLanguageOptions } from "@/i18n/app-language-options";
import { useI18n } from "@/i18n/i18n-provider";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { languageMenuPlacement, type MenuAnchor } from "../login-menu-placement";
import { useScreenStyles } from "./login-styles";

type LanguageMenuProps = { anchor: MenuAnchor; onClose: () => void };

export function LanguageMenu({ anchor, onClose }: LanguageMenuProps) {
  const styles = useScreenStyles();
  // The hook renders again when the window changes, so the placement is worked out anew after a
  // rotation.
  const window = useWindowDimensions();
  const { language, setLanguage } = useI18n();
  const copy = useZavCopy();
  // Learners who ask the system for less motion get the menu without the fade.
  const still = useReducedMotion();
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      supportedOrientations={["portrait", "landscape"]}
      animationType={still ? "none" : "fade"}
      onRequestClose={onClose}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={copy("关闭面板")}
        onPress={onClose}
        style={StyleSheet.absoluteFill}
      />
      <View
        accessibilityViewIsModal
        onAccessibilityEscape={onClose}
        style={[styles.menu, languageMenuPlacement(anchor, window)]}
      >
        <ScrollView showsVerticalScrollIndicator={false}>
          <AppLanguageOptions
            layout="list"
            language={language}
            onChange={(chosen) => {
              setLanguage(chosen);
              onClose();
            }}
          />
        </ScrollView>
      </View>
    </Modal>
  );
}
