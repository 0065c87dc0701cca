import { Modal, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { subtitleFontLicenses } from "../subtitle-font-licenses";

/** The licences of the subtitle fonts over the whole window. */
export function FontLicenses({ onClose }: { onClose: () => void }) {
  const { colors } = useThemeColors();
  const insets = useSafeAreaInsets();
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <Modal animationType="slide" aria-label={copy("字体许可")} onRequestClose={onClose}>
      <View style={[styles.page, { backgroundColor: colors.background, paddingTop: insets.top + 12 }]}>
        <View style={styles.close}>
          <Pill label="关闭字体许可" onPress={onClose} />
        </View>
        <ScrollView contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + 24 }]}>
          {subtitleFontLicenses.map(({ name, license }) => (
            <View key={name} style={styles.entry}>
              <Text accessibilityRole="header" localize={false} style={kit.sectionTitle}>
                {name}
              </Text>
              <Text localize={false} accessibilityLanguage="en" selectable style={kit.subtitle}>
                {license}
              </Text>
            </View>
          ))}
        </ScrollView>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: 12 },
  close: { flexDirection: "row", justifyContent: "flex-end", paddingHorizontal: 20 },
  content: { gap: 32, paddingHorizontal: 20 },
  entry: { gap: 8 },
});
