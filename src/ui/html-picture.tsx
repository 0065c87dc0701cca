import { Image } from "expo-image";
import { useState } from "react";
import { View, type ViewStyle } from "react-native";

type HtmlPictureProps = {
  uri?: string;
  /** What the picture shows, in the words of the text. */
  label?: string;
  style?: ViewStyle;
};

const usualHeight = 240;

/** A picture of the text, as large as it is, and no larger than there is room. */
export function HtmlPicture({ uri, label, style }: HtmlPictureProps) {
  const most = typeof style?.maxHeight === "number" ? style.maxHeight : usualHeight;
  const [height, setHeight] = useState(most);
  if (!uri) return null;
  return (
    <View style={style}>
      <Image
        source={{ uri }}
        alt={label}
        accessible={Boolean(label)}
        accessibilityLabel={label}
        contentFit="contain"
        onLoad={({ source }) => setHeight(source.height)}
        style={{ width: "100%", height: Math.min(height, most) }}
      />
    </View>
  );
}
