import { StyleSheet, View, type ViewProps } from "react-native";

/** Buttons, pills or other short things beside each other, in as many lines as they need. */
export const SideBySide = (props: Omit<ViewProps, "style">) => <View {...props} style={styles.row} />;

const styles = StyleSheet.create({ row: { flexDirection: "row", flexWrap: "wrap", gap: 8 } });
