/*
 * Lays out logo, product name and language button in one row and opens the language menu beneath
 * the button. Pressing the button measures its place in the window, and the result is stored as
 * the anchor that the menu is placed by.
 */
import { Image } from "expo-image";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import { useRef, useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/i18n-provider";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { languageLabel } from "@/model/app-language";
import { Button } from "@/ui/button";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import logo from "../../../../assets/icon.png";
import type { MenuAnchor } from "../login-menu-placement";
import { LanguageMenu } from "./language-menu";
import { useScreenStyles } from "./login-styles";

/** The product's name, and the way to another interface language. */
export function BrandRow({ busy }: { busy: boolean }) {
  const styles = useScreenStyles();
  const { colors } = useThemeColors();
  const { language } = useI18n();
  const copy = useZavCopy();
  const trigger = useRef<View>(null);
  // Doubles as the open flag: undefined means closed, so the menu cannot be rendered without a
  // measured position.
  const [anchor, setAnchor] = useState<MenuAnchor>();

  // The measurement arrives in a callback, so the menu opens shortly after the press. A button at
  // left 280, top 60, 90 wide and 40 high gives right 370 and bottom 100.
  const openLanguageMenu = () =>
    trigger.current?.measureInWindow((left, top, width, height) =>
      setAnchor({ right: left + width, bottom: top + height }),
    );
  const closeLanguageMenu = () => setAnchor(undefined);

  return (
    <View style={styles.brand}>
      <Image source={logo} alt="" style={styles.brandMark} />
      <Text localize={false} style={styles.brandName}>
        Brimvex
      </Text>
      <Button
        ref={trigger}
        variant="outline"
        accessibilityLabel={copy("切换语言")}
        aria-expanded={anchor !== undefined}
        disabled={busy}
        onPress={openLanguageMenu}
        style={styles.language}
      >
        <Text localize={false} style={styles.languageText}>
          {languageLabel(language)}
        </Text>
        <ChevronDown size={16} color={colors.mutedForeground} aria-hidden />
      </Button>
      {anchor && <LanguageMenu anchor={anchor} onClose={closeLanguageMenu} />}
    </View>
  );
}
