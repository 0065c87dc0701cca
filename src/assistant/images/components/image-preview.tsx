/*
 * Shows a small picture and a pill that opens the same source on a full-screen page. Both sizes
 * are drawn by one Picture component, so source, headers, error callback and cache rule are the
 * same for the two. The large one is mounted only while the page is open.
 */
import { Image, type ImageProps } from "expo-image";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { FullScreenPage } from "@/ui/full-screen-page";
import { spacing } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";

type ImagePreviewProps = {
  source: { uri: string; headers?: Record<string, string> };
  filename: string;
  /**
   * Passed to the small picture and the large one, so it may be called more than once for the same
   * source.
   */
  onError?: () => void;
};

/** A small picture that opens to the size of the window. */
export function ImagePreview(props: ImagePreviewProps) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View style={styles.preview}>
      <Picture {...props} style={styles.small} />
      <Pill raised label="预览图片" onPress={() => setIsOpen(true)} />
      {isOpen && (
        <FullScreenPage
          title="预览图片"
          closeLabel="关闭预览"
          scrolls={false}
          onClose={() => setIsOpen(false)}
        >
          <LargePicture {...props} />
        </FullScreenPage>
      )}
    </View>
  );
}

/**
 * The page doesn't scroll, which gives this column a fixed height: the filename takes up to two
 * lines, and the picture fills what remains above the bottom inset.
 */
function LargePicture(props: ImagePreviewProps) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.large, { paddingBottom: bottom + 16 }]}>
      <Text localize={false} numberOfLines={2} tone="muted" size="sm">
        {props.filename}
      </Text>
      <Picture {...props} style={styles.fill} />
    </View>
  );
}

/** Never kept on the device: what was removed at the server, or belongs to an earlier session, must not show. */
const Picture = ({ source, filename, onError, style }: ImagePreviewProps & Pick<ImageProps, "style">) => (
  <Image
    source={source}
    accessible
    accessibilityLabel={filename}
    cachePolicy="none"
    contentFit="contain"
    onError={onError}
    style={style}
  />
);

const styles = StyleSheet.create({
  preview: { alignItems: "flex-start", gap: 8 },
  small: { width: 140, height: 100 },
  large: { flex: 1, gap: 12, paddingHorizontal: spacing.gutter },
  fill: { flex: 1 },
});
