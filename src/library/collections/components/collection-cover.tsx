import Folder from "lucide-react-native/icons/folder";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { CoverImage } from "@/ui/cover-image";
import { useThemeColors } from "@/ui/theme";
import { coverAddress } from "../preset-covers";

/** The square picture of a collection or of material in one; a folder where there is none. */
export function CollectionCover({ uri }: { uri?: string | null }) {
  const { colors } = useThemeColors();
  const [failed, setFailed] = useState<string>();
  const source = uri ? coverAddress(uri) : undefined;
  // The failure of one picture says nothing about the next.
  if (source && source !== failed)
    return <CoverImage uri={source} style={styles.cover} onError={() => setFailed(source)} />;
  return (
    <View style={[styles.cover, styles.placeholder, { backgroundColor: colors.secondary }]}>
      <Folder size={32} color={colors.mutedForeground} aria-hidden />
    </View>
  );
}

const styles = StyleSheet.create({
  cover: { width: 80, height: 80, borderRadius: 12 },
  placeholder: { alignItems: "center", justifyContent: "center" },
});
