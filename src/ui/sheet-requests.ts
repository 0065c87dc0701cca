import { type RefObject, useEffect, useEffectEvent } from "react";
import { BackHandler, type View } from "react-native";

/** The system's back button closes the sheet instead of leaving the screen beneath it. */
export function useSheetRequests(_sheet: RefObject<View | null>, close: () => void) {
  const onBack = useEffectEvent(() => {
    close();
    return true;
  });
  useEffect(() => {
    const subscription = BackHandler.addEventListener("hardwareBackPress", () => onBack());
    return () => subscription.remove();
  }, []);
}
