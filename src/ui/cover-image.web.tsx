import { StyleSheet, View } from "react-native";
import type { CoverImageProps } from "./cover-image";

/**
 * A plain element. The image library draws each picture several times to fade it in, which made long lists stutter;
 * here the browser does it alone, and only for a picture that it has yet to load.
 */
export function CoverImage({ uri, style, onError }: CoverImageProps) {
  return (
    <View style={[style, styles.frame]}>
      <img key={uri} ref={fadeIn} loading="lazy" src={uri} alt="" onError={onError} style={picture} />
    </View>
  );
}

function fadeIn(image: HTMLImageElement | null) {
  if (!image || image.complete) return;
  image.style.opacity = "0";
  image.onload = () => {
    image.style.transition = "opacity 120ms";
    image.style.opacity = "1";
  };
}

const picture = { display: "block", width: "100%", height: "100%", objectFit: "cover" } as const;
const styles = StyleSheet.create({ frame: { overflow: "hidden" } });
