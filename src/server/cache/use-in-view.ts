import { useIsFocused } from "expo-router";
import { createContext, use } from "react";

/** False for what a sheet holds that stays mounted while it is closed. */
export const SheetOpenContext = createContext(true);

/** Whether the learner can look at the calling part: not behind another screen, nor in a closed sheet. */
export function useInView() {
  const isFocused = useIsFocused();
  return use(SheetOpenContext) && isFocused;
}
