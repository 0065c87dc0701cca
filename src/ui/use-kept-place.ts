import type { FlashListRef } from "@shopify/flash-list";
import { useIsFocused } from "expo-router";
import { useEffect, useRef } from "react";
import type { NativeScrollEvent, NativeSyntheticEvent } from "react-native";

/** Brings a list back to its place when another screen no longer covers it: in a browser it has had no height meanwhile. */
export function useKeptPlace<Item>() {
  const focused = useIsFocused();
  const list = useRef<FlashListRef<Item>>(null);
  const place = useRef(0);
  useEffect(() => {
    if (!focused) return;
    const kept = place.current;
    const frame = requestAnimationFrame(() =>
      list.current?.scrollToOffset({ offset: kept, animated: false }),
    );
    return () => cancelAnimationFrame(frame);
  }, [focused]);
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (focused) place.current = nativeEvent.contentOffset.y;
  };
  return { ref: list, onScroll };
}
