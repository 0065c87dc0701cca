import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { percentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { AddToCollectionButton } from "@/library/collections/add-to-collection-button";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";

export type BookScale = number | "fit-page" | "fit-width";

type OriginalSettingsSheetProps = {
  documentId: string;
  /** The size that was last chosen; 1 is the book's own. */
  zoom: number;
  onScale: (scale: BookScale) => void;
  /** Pages of a fixed size can be fitted to the window. */
  hasPages: boolean;
  /** Absent when the book can't be shown as pages of text. */
  onSwitchToLearning?: () => void;
  onClose: () => void;
  /** Stands with the other things to do with the book. */
  children?: ReactNode;
};

const step = 0.25;

/** How large the book is drawn, and what can be done with it. */
export function OriginalSettingsSheet({
  documentId,
  zoom,
  onScale,
  hasPages,
  onSwitchToLearning,
  onClose,
  children,
}: OriginalSettingsSheetProps) {
  const language = useInterfaceLanguage();
  return (
    <MaterialSheet title="原书阅读设置" onClose={onClose}>
      {(dismiss) => (
        <View style={styles.content}>
          <View style={styles.row}>
            <Pill label="缩小" disabled={zoom <= 0.5} onPress={() => onScale(Math.max(0.5, zoom - step))} />
            <Text localize={false} accessibilityLiveRegion="polite" style={styles.zoom}>
              {percentText(zoom, language, 0)}
            </Text>
            <Pill label="放大" disabled={zoom >= 4} onPress={() => onScale(Math.min(4, zoom + step))} />
          </View>
          <View style={styles.row}>
            {hasPages && (
              <>
                <Pill label="适合整页" onPress={() => onScale("fit-page")} />
                <Pill label="适合宽度" onPress={() => onScale("fit-width")} />
              </>
            )}
            <AddToCollectionButton materialId={documentId} type="reading" />
            {children}
            {onSwitchToLearning && (
              <Pill active label="切换学习模式" onPress={() => dismiss(onSwitchToLearning)} />
            )}
          </View>
        </View>
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: 16, paddingHorizontal: 20, paddingBottom: 20 },
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
  zoom: { minWidth: 52, textAlign: "center", fontSize: 15, lineHeight: 21, fontVariant: ["tabular-nums"] },
});
