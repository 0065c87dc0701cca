import {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
  BottomSheetHandle,
  type BottomSheetHandleProps,
  BottomSheetModal,
  BottomSheetScrollView,
} from "@gorhom/bottom-sheet";
import X from "lucide-react-native/icons/x";
import { type ReactNode, useEffect, useRef } from "react";
import { Keyboard, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { announce } from "./announce";
import { useSheetAbove } from "./beneath-sheets";
import { IconButton } from "./icon-button";
import { adaptiveLayout } from "./layout";
import { Pill } from "./pill";
import { useSheetRequests } from "./sheet-requests";
import { Text } from "./text";
import { useThemeColors } from "./theme";
import { useSettled } from "./use-settled";

type Dismiss = (followUp?: () => void) => void;

type MaterialSheetProps = {
  title: string;
  /** False when the title is an item's own. */
  localize?: boolean;
  /** Gives the sheet a fixed height, for content that scrolls by itself. */
  scrollable?: boolean;
  /** The share of the window that a scrollable sheet takes; low windows give it almost all. */
  share?: `${number}%`;
  /** Ends with the word "完成" in place of a cross. */
  done?: boolean;
  /** What the cross is called. */
  closeLabel?: string;
  /** Stands in place of the title and its cross. */
  header?: (close: () => void) => ReactNode;
  /** The sheet has closed: the owner unmounts it. */
  onClose: () => void;
  /** `dismiss` closes the sheet and then runs what it was given. */
  children: (dismiss: Dismiss) => ReactNode;
};

/** A bottom sheet that opens when mounted and is used once. */
export function MaterialSheet({
  title,
  localize = true,
  scrollable = false,
  share = "76%",
  done = false,
  closeLabel = "关闭面板",
  header,
  onClose,
  children,
}: MaterialSheetProps) {
  const { width, height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const sheet = useRef<BottomSheetModal>(null);
  /** Until it first moves, the library takes it away neither with its screen nor when asked once. */
  const stillWaits = useRef(true);
  const dismissing = useRef(false);
  const followUp = useRef<() => void>(undefined);
  // Not for its content, which the library may keep.
  useSheetAbove();

  useEffect(() => {
    const opening = sheet.current;
    // It stays up for the field beneath, and would cover half of the sheet.
    Keyboard.dismiss();
    // A dialog that closes at this moment still holds the screen until the next frame.
    const frame = requestAnimationFrame(() => opening?.present());
    // On a busy phone the library can miss the moment at which the sheet should rise, and would leave it out of sight.
    const timer = setInterval(() => {
      if (stillWaits.current) opening?.snapToIndex(0);
      else clearInterval(timer);
    }, 500);
    return () => {
      cancelAnimationFrame(frame);
      clearInterval(timer);
      if (stillWaits.current) opening?.dismiss();
    };
  }, []);

  const endWaiting = () => {
    stillWaits.current = false;
  };
  const close = () => {
    if (stillWaits.current) sheet.current?.dismiss();
    sheet.current?.dismiss();
  };
  const dismiss: Dismiss = (next) => {
    if (dismissing.current) return;
    dismissing.current = true;
    followUp.current = next;
    close();
  };
  const onDismiss = () => {
    endWaiting();
    const next = followUp.current;
    followUp.current = undefined;
    onClose();
    next?.();
  };

  return (
    <BottomSheetModal
      ref={sheet}
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
      enablePanDownToClose
      enableDynamicSizing={!scrollable}
      snapPoints={scrollable ? [height < 560 ? "90%" : share] : undefined}
      // A field that is typed in lifts the sheet above the keyboard: not beneath the clock, and not for good.
      topInset={top}
      keyboardBlurBehavior="restore"
      onAnimate={endWaiting}
      // Without motion it is there before the library could tell that it sets out.
      onChange={endWaiting}
      onDismiss={onDismiss}
      backdropComponent={SheetBackdrop}
      handleComponent={SheetHandle}
      backgroundComponent={SheetBackground}
      style={{ marginHorizontal: Math.max(0, (width - adaptiveLayout.formWidth) / 2) }}
    >
      <SheetContent
        title={title}
        localize={localize}
        scrollable={scrollable}
        done={done}
        closeLabel={closeLabel}
        header={header}
        close={close}
        dismiss={dismiss}
      >
        {children}
      </SheetContent>
    </BottomSheetModal>
  );
}

type SheetContentProps = Pick<MaterialSheetProps, "title" | "header" | "children"> & {
  localize: boolean;
  scrollable: boolean;
  done: boolean;
  closeLabel: string;
  close: () => void;
  dismiss: Dismiss;
};

function SheetContent(props: SheetContentProps) {
  const { title, localize, scrollable, done, closeLabel, header, close, dismiss, children } = props;
  const insets = useSafeAreaInsets();
  const copy = useZavCopy();
  const content = useRef<View>(null);
  useSheetRequests(content, close);
  const name = localize ? copy(title) : title;
  useEffect(() => announce(name), [name]);
  // A sheet that sizes itself may still be taller than the window.
  const Container = scrollable ? View : BottomSheetScrollView;
  return (
    <Container style={scrollable && styles.fill}>
      <View
        ref={content}
        role="dialog"
        aria-modal
        aria-label={name}
        tabIndex={-1}
        style={[scrollable && styles.fill, { paddingBottom: Math.max(12, insets.bottom) }]}
      >
        {header?.(() => dismiss()) ?? (
          <View style={styles.header}>
            <Text accessibilityRole="header" numberOfLines={2} localize={localize} style={styles.title}>
              {title}
            </Text>
            {done ? (
              <Pill label="完成" onPress={() => dismiss()} />
            ) : (
              <IconButton variant="plain" Icon={X} label={closeLabel} onPress={() => dismiss()} />
            )}
          </View>
        )}
        {children(dismiss)}
      </View>
    </Container>
  );
}

export function SheetBackdrop(props: BottomSheetBackdropProps) {
  // It covers the button that opened the sheet, and that may have been pressed twice.
  const isSettled = useSettled();
  return (
    <BottomSheetBackdrop
      {...props}
      pressBehavior={isSettled ? "close" : "none"}
      appearsOnIndex={0}
      disappearsOnIndex={-1}
      // The close button says it better.
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
    />
  );
}

/** Grip and ground are there for fingers and eyes: the library would read them aloud, in English. */
export function SheetHandle(props: BottomSheetHandleProps) {
  const { colors } = useThemeColors();
  return (
    <BottomSheetHandle
      {...props}
      indicatorStyle={{ backgroundColor: colors.mutedForeground }}
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
    />
  );
}

export function SheetBackground({ pointerEvents, style }: BottomSheetBackgroundProps) {
  const { colors } = useThemeColors();
  return (
    <View style={[style, { pointerEvents, backgroundColor: colors.card }, styles.background]} aria-hidden />
  );
}

const styles = StyleSheet.create({
  background: { borderTopLeftRadius: 15, borderTopRightRadius: 15 },
  fill: { flex: 1 },
  header: { flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 20, paddingBottom: 8 },
  title: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: "700" },
});
