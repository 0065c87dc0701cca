import { type ReactNode, useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { Store } from "@/platform/store";
import { useStore } from "@/platform/use-store";

const sheets = new Store(0);

/** As long as the calling sheet is mounted, screen readers leave out what it covers. */
export function useSheetAbove() {
  useEffect(() => {
    sheets.set(sheets.getState() + 1);
    return () => sheets.set(sheets.getState() - 1);
  }, []);
}

/** Goes around the screens. */
export function BeneathSheets({ children }: { children: ReactNode }) {
  const isCovered = useStore(sheets) > 0;
  return (
    // Always a view of its own: one that came only with a sheet would take all screens out of the window and back.
    <View collapsable={false} aria-hidden={isCovered} style={styles.screens}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screens: { flex: 1 } });
