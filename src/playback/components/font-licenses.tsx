/*
 * Lists each subtitle font with the full text of its licence on a full-screen page, and leaves
 * closing to the caller. Names and licences are shown as they are, without localization.
 */
import { StyleSheet, View } from "react-native";
import { FullScreenPage } from "@/ui/full-screen-page";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { subtitleFontLicenses } from "../subtitle-font-licenses";

/** The licences of the subtitle fonts over the whole window. */
export function FontLicenses({ onClose }: { onClose: () => void }) {
  const kit = useMobileStyles();
  // The font name is the React key, so two entries in subtitleFontLicenses must not share one.
  return (
    <FullScreenPage title="字体许可" closeLabel="关闭字体许可" onClose={onClose}>
      {subtitleFontLicenses.map(({ name, license }) => (
        <View key={name} style={styles.entry}>
          <Text accessibilityRole="header" aria-level={2} localize={false} style={kit.sectionTitle}>
            {name}
          </Text>
          <Text localize={false} accessibilityLanguage="en" selectable style={kit.subtitle}>
            {license}
          </Text>
        </View>
      ))}
    </FullScreenPage>
  );
}

const styles = StyleSheet.create({ entry: { gap: 8, paddingBottom: 16 } });
