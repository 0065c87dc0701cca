import { Image, type ImageStyle } from "expo-image";
import type { StyleProp } from "react-native";

export type CoverImageProps = { uri: string; style: StyleProp<ImageStyle>; onError?: () => void };

/** The picture of an item in a list. */
export function CoverImage({ uri, style, onError }: CoverImageProps) {
  // The server signs the address of a picture anew each time: taken for another one, it would be loaded again and blink.
  const name = uri.replace(/[?&]X-Amz-[^&#]*/g, "");
  return (
    <Image
      source={{ uri, cacheKey: name }}
      // Lists use their rows again: without it the cover of another item would show until this one is loaded.
      recyclingKey={name}
      // A picture that the learner has just picked is deleted when it is sent or dropped. No other copy may stay behind.
      cachePolicy={uri.startsWith("file:") ? "none" : "disk"}
      alt=""
      contentFit="cover"
      transition={120}
      onError={onError}
      style={style}
    />
  );
}
