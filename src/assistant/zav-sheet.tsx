import BottomSheet from "@gorhom/bottom-sheet";
import {
  lazy,
  type RefObject,
  Suspense,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { DataState } from "@/ui/data-state";
import { MobileKeyboardView } from "@/ui/keyboard-view";
import { adaptiveLayout } from "@/ui/layout";
import { SheetBackdrop, SheetBackground, SheetHandle } from "@/ui/material-sheet";
import { usePanelFocus } from "@/ui/panel-focus";
import { Pill } from "@/ui/pill";
import { useSheetRequests } from "@/ui/sheet-requests";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { unseen } from "@/ui/unseen";
import type { MobileZavSheetProps } from "./contracts";

// The chat library, its texts and all that belongs to a conversation: player and readers open without them.
const MobileContentAssistant = lazy(async () => ({
  default: (await import("./conversation/mobile-content-assistant")).MobileContentAssistant,
}));

/** Below this height the content takes all there is. */
const compactHeight = 240;

/** The assistant over a material, or beside it. It stays mounted, so that a conversation outlives the sheet. */
export function MobileZavSheet({
  ref,
  inline = false,
  inlineWidth = adaptiveLayout.sidebarWidth,
  initialQuestion = "",
  getContext,
  getPosition,
  onOpenChange,
}: MobileZavSheetProps) {
  const { top, bottom } = useSafeAreaInsets();
  const { colors } = useThemeColors();
  const sheet = useRef<BottomSheet>(null);
  const content = useRef<View>(null);
  const [open, setOpen] = useState(false);
  /** How often it was presented; nothing is mounted before the first time. */
  const [presented, setPresented] = useState(0);
  const [height, setHeight] = useState(0);
  const compact = height > 0 && height < compactHeight;
  const fillsArea = inline || compact;

  function dismiss() {
    Keyboard.dismiss();
    setOpen(false);
  }
  useImperativeHandle(ref, () => ({
    present() {
      setPresented((times) => times + 1);
      setOpen(true);
    },
    dismiss,
  }));

  const report = useEffectEvent(() => onOpenChange?.(open));
  // biome-ignore lint/correctness/useExhaustiveDependencies: told of each change
  useEffect(() => report(), [open]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another shape has other places to stand at
  useEffect(() => {
    if (open && height > 0) sheet.current?.snapToIndex(0);
  }, [open, inline, height]);

  return (
    <MobileKeyboardView
      aria-hidden={!open}
      importantForAccessibility={open ? "auto" : "no-hide-descendants"}
      style={[
        styles.overlay,
        { top, pointerEvents: "box-none" },
        inline && { left: "auto", width: inlineWidth },
        !open && unseen,
      ]}
    >
      <View
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        style={[styles.fill, { pointerEvents: "box-none" }]}
      >
        <BottomSheet
          ref={sheet}
          index={open ? 0 : -1}
          snapPoints={[fillsArea ? "100%" : "85%"]}
          animateOnMount={false}
          enableDynamicSizing={false}
          // Text in replies can be selected, which looks like dragging.
          enableContentPanningGesture={false}
          enableHandlePanningGesture={!inline}
          enablePanDownToClose={!inline}
          enableBlurKeyboardOnGesture
          keyboardBehavior="extend"
          keyboardBlurBehavior="restore"
          android_keyboardInputMode="adjustResize"
          accessible={false}
          accessibilityRole={null}
          accessibilityLabel={null}
          handleComponent={fillsArea ? null : SheetHandle}
          backgroundComponent={SheetBackground}
          backdropComponent={inline ? undefined : SheetBackdrop}
          onClose={() => (inline && open ? sheet.current?.snapToIndex(0) : dismiss())}
        >
          <View
            ref={content}
            role={inline ? "region" : "dialog"}
            aria-modal={!inline || undefined}
            aria-label="Zav"
            tabIndex={-1}
            style={[
              styles.fill,
              { maxHeight: height || undefined, paddingBottom: compact ? 0 : bottom },
              inline && [styles.pane, { borderColor: colors.border }],
            ]}
          >
            <View style={styles.header}>
              <Text accessibilityRole="header" localize={false} style={styles.title}>
                Zav
              </Text>
              <Pill label="关闭面板" onPress={dismiss} />
            </View>
            {presented > 0 && (
              <Suspense fallback={<DataState loading skeleton="list" title="正在加载对话" />}>
                <MobileContentAssistant
                  active={open}
                  initialQuestion={initialQuestion}
                  presented={presented}
                  getContext={getContext}
                  getPosition={getPosition}
                />
              </Suspense>
            )}
          </View>
        </BottomSheet>
      </View>
      {open &&
        (inline ? (
          <PaneKeys pane={content} close={dismiss} />
        ) : (
          <SheetKeys sheet={content} close={dismiss} />
        ))}
    </MobileKeyboardView>
  );
}

// What the keyboard and the system's "back" do holds only while the sheet is open.

function SheetKeys({ sheet, close }: { sheet: RefObject<View | null>; close: () => void }) {
  useSheetRequests(sheet, close);
  return null;
}

function PaneKeys({ pane, close }: { pane: RefObject<View | null>; close: () => void }) {
  usePanelFocus(pane, close);
  return null;
}

const styles = StyleSheet.create({
  overlay: { position: "absolute", left: 0, right: 0, bottom: 0 },
  fill: { flex: 1 },
  pane: { borderLeftWidth: StyleSheet.hairlineWidth },
  header: { flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  title: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: "700" },
});
