/*
 * Shows the interface languages in a floating panel next to the button that opened it. The parent
 * mounts it with an anchor and unmounts it through `onClose`, which a press on the backdrop and a
 * choice both call.
 */
import { useRef } from "react";
import { ScrollView, useWindowDimensions, View } from "react-native";
import { useI18n } from "@/i18n/i18n-provider";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AppLanguageOptions } from "@/ui/app-language-options";
import { Backdrop, Overlay } from "@/ui/overlay";
import { languageMenuPlacement, type MenuAnchor } from "../login-menu-placement";
import { useScreenStyles } from "./login-styles";

type LanguageMenuProps = { anchor: MenuAnchor; onClose: () => void };

export function LanguageMenu({ anchor, onClose }: LanguageMenuProps) {
  const styles = useScreenStyles();
  const window = useWindowDimensions();
  const { language, setLanguage } = useI18n();
  const copy = useZavCopy();
  // Receives the initial focus of the overlay. The panel's `tabIndex` of -1 lets code focus it
  // without adding a tab stop.
  const menu = useRef<View>(null);
  return (
    <Overlay aria-label={copy("界面语言")} initialFocus={menu} onClose={onClose}>
      <Backdrop label="关闭面板" onPress={onClose} />
      <View ref={menu} tabIndex={-1} style={[styles.menu, languageMenuPlacement(anchor, window)]}>
        <ScrollView showsVerticalScrollIndicator={false}>
          <AppLanguageOptions
            layout="list"
            language={language}
            onChange={(chosen) => {
              // The choice is handed over before closing, as `onClose` makes the parent remove
              // this menu.
              setLanguage(chosen);
              onClose();
            }}
          />
        </ScrollView>
      </View>
    </Overlay>
  );
}
