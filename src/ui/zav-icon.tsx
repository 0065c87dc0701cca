/*
 * Draws the same face in two ways: a bundled picture in its own colours, or a line drawing that
 * takes the given colour. Both are square and hidden from screen readers, so the control around
 * them has to carry the name.
 */
import { Image } from "expo-image";
import Svg, { Path } from "react-native-svg";
import picture from "../../assets/zav.png";

type ZavIconProps = { size?: number; outline?: boolean; color?: string };

/**
 * One path in a 24 by 24 box: the bubble with its tail at the lower left, then two short strokes
 * for eyes and an arc for the mouth.
 */
const bubble =
  "M9 3H15C19 3 21 5 21 9V14C21 18 19 20 15 20H8L3 22V9C3 5 5 3 9 3Z" +
  "M8.5 8.5V9.5M15.5 8.5V9.5M8.5 14A4.5 4.5 0 0 0 15.5 14";

/** The assistant's face: its picture, or drawn in one colour beside other line icons. */
export function ZavIcon({ size = 18, outline = false, color = "currentColor" }: ZavIconProps) {
  if (!outline)
    return (
      <Image
        source={picture}
        style={{ width: size, height: size }}
        contentFit="contain"
        accessibilityElementsHidden
        importantForAccessibility="no-hide-descendants"
        aria-hidden
      />
    );
  // The stroke scales with the box: at size 18 its width of 2 is drawn as 1.5.
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" aria-hidden>
      <Path d={bubble} stroke={color} strokeWidth={2} strokeLinecap="round" strokeLinejoin="round" />
    </Svg>
  );
}

/** The assistant among line icons. */
export const ZavLineIcon = ({ size, color }: Pick<ZavIconProps, "size" | "color">) => (
  <ZavIcon outline size={size} color={color} />
);
