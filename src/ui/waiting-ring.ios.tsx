import { ActivityIndicator } from "react-native";
import type { WaitingRingProps } from "./waiting-ring";

const largest = 36;

/** An iPhone draws two sizes only. Both would vanish on the button, so the larger one is stretched around it. */
export const WaitingRing = ({ size, style, ...rest }: WaitingRingProps) => (
  <ActivityIndicator {...rest} size="large" style={[style, { transform: [{ scale: size / largest }] }]} />
);
