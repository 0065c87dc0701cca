/*
 * Draws one wordbook as a card with its name, description, learning counts and progress, and
 * offers two ways on: choosing it for study and opening its word list. The row keeps no state of
 * its own; the parent says whether a save is running and handles the choice. A selected book shows
 * a check mark in place of the choose button, so it cannot be chosen again from here.
 */
import { useRouter } from "expo-router";
import Check from "lucide-react-native/icons/check";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { localizedWordbookCopy } from "@/model/wordbook-copy";
import type { MobileWordbookOption } from "@/server/data/wordbook-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { ProgressBar } from "@/ui/progress-bar";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

/**
 * `saving` does not mean this wordbook in particular: the settings screen gives the same value to
 * each row, so one running save disables the choose button on all of them.
 */
type WordbookRowProps = { wordbook: MobileWordbookOption; saving: boolean; onChoose: () => void };

export function WordbookRow({ wordbook, saving, onChoose }: WordbookRowProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const router = useRouter();
  const { colors, accents } = useThemeColors();
  // `label` is the record's own name. It travels to the detail screen as a route parameter and
  // becomes the title there if `key` has no localized copy.
  const { key, label, learned, mastered, total, progress, selected } = wordbook;
  // Localized copy wins; without it the record itself supplies label and description.
  const own = localizedWordbookCopy(key, useInterfaceLanguage()) ?? wordbook;
  // The check mark has no text, so the view around it is announced as one image with a spoken
  // label, and the icon inside is hidden from screen readers.
  return (
    <Surface style={selected && { borderColor: accents.accentBorder }}>
      <View style={styles.row}>
        <Text localize={false} style={[kit.cardTitle, styles.text]}>
          {own.label}
        </Text>
        {selected ? (
          <View
            accessible
            role="img"
            aria-label={copy("当前词书")}
            style={[styles.badge, { backgroundColor: colors.primary }]}
          >
            <Check size={16} color={colors.primaryForeground} aria-hidden />
          </View>
        ) : (
          <Pill
            label={saving ? "保存中" : "选择"}
            accessibilityLabel={copy(fillCopy("选择 {wordbook}", { wordbook: own.label }))}
            disabled={saving}
            onPress={onChoose}
          />
        )}
      </View>
      <Text localize={false} numberOfLines={2} style={kit.meta}>
        {own.description}
      </Text>
      <View style={styles.row}>
        <Text style={[kit.meta, styles.text]}>{fillCopy("已学习 {count}", { count: learned })}</Text>
        <Text style={kit.meta}>{fillCopy("已掌握 {mastered} / {total}", { mastered, total })}</Text>
      </View>
      <ProgressBar value={progress} label="已学习" />
      <Pill
        active
        label="查看词表"
        onPress={() => router.navigate({ pathname: "/wordbook-detail", params: { key, label } })}
      />
    </Surface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flex: 1 },
  badge: { width: 28, height: 28, borderRadius: 14, alignItems: "center", justifyContent: "center" },
});
