import { BottomSheetFlatList } from "@gorhom/bottom-sheet";
import { StyleSheet, useWindowDimensions } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";

type ContentsEntry = {
  id: string;
  title: string;
  /** How far below the top level. */
  depth?: number;
  /** A mere heading. */
  disabled?: boolean;
  /** The chapter that it leads into, where a table of contents names other places than chapters. */
  chapter?: number;
};

type ContentsSheetProps = {
  sections: ContentsEntry[];
  current: number;
  share?: `${number}%`;
  onChoose: (index: number) => void;
  onClose: () => void;
};

const rowHeight = 48;

/** The sections of the text, to go to one of them. */
export function ContentsSheet({ sections, current, share = "54%", onChoose, onClose }: ContentsSheetProps) {
  const kit = useMobileStyles();
  const { height } = useWindowDimensions();
  const sheetHeight = height * (height < 560 ? 0.9 : Number.parseInt(share, 10) / 100);
  // A list that has nowhere to scroll never draws the rows above the one it starts with.
  const canScroll = sections.length * rowHeight > sheetHeight;
  return (
    <MaterialSheet title="目录" scrollable share={share} onClose={onClose}>
      {(dismiss) => (
        <BottomSheetFlatList
          data={sections}
          keyExtractor={(section: ContentsEntry) => section.id}
          initialScrollIndex={canScroll ? Math.max(0, current - 2) : 0}
          getItemLayout={(_: unknown, index: number) => ({
            length: rowHeight,
            offset: rowHeight * index,
            index,
          })}
          contentContainerStyle={styles.list}
          renderItem={({ item, index }: { item: ContentsEntry; index: number }) => (
            <PressableView
              aria-current={index === current || undefined}
              // Else its number would be read as part of the name.
              aria-label={item.title}
              disabled={item.disabled}
              onPress={() => dismiss(() => onChoose(index))}
              style={[styles.row, { paddingLeft: 14 * (item.depth ?? 0) }]}
            >
              <Text
                numberOfLines={1}
                localize={false}
                tone={index === current ? "primary" : undefined}
                style={styles.title}
              >
                {item.title}
              </Text>
              {!item.disabled && <Text style={kit.meta}>{(item.chapter ?? index) + 1}</Text>}
            </PressableView>
          )}
        />
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 20, paddingBottom: 12 },
  row: { flexDirection: "row", alignItems: "center", gap: 12, height: rowHeight },
  title: { flex: 1, fontSize: 15, lineHeight: 21 },
});
