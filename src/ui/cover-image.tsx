import { Image, type ImageStyle } from "expo-image";
import type { StyleProp } from "react-native";

export type CoverImageProps = { uri: string; style: StyleProp<ImageStyle>; onError?: () => void };

/** The picture of an item in a list. */
export function CoverImage({ uri, style, onError }: CoverImageProps) {
  return (
    <Image
      source={{ uri }}
      // Lists use their rows again: without it the cover of another item would show until this one is loaded.
      recyclingKey={uri}
      alt=""
      contentFit="cover"
      transition={120}
      onError={onError}
      style={style}
    />
  );
}
