import { ActivityIndicator, type ActivityIndicatorProps } from "react-native";

export type WaitingRingProps = Omit<ActivityIndicatorProps, "size"> & { size: number };

/** Turns around a button while what it started is not there yet. */
export const WaitingRing = (props: WaitingRingProps) => <ActivityIndicator {...props} />;
