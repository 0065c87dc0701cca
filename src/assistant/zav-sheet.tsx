import BottomSheet from "@gorhom/bottom-sheet";
import {
  lazy,
  type Ref,
  type RefObject,
  Suspense,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { Keyboard, type LayoutChangeEvent, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { SheetOpenContext } from "@/server/cache/use-in-view";
import { MobileKeyboardView } from "@/ui/keyboard-view";
import { adaptiveLayout } from "@/ui/layout";
import { SheetBackdrop, SheetBackground, SheetHandle } from "@/ui/material-sheet";
import { BarBelow } from "@/ui/page-edges";
import { usePanelFocus } from "@/ui/panel-focus";
import { Pill } from "@/ui/pill";
import { useSheetRequests } from "@/ui/sheet-requests";
import { Shield } from "@/ui/shield";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { unseen } from "@/ui/unseen";
import type { MobileContentAssistantProps } from "./conversation/mobile-content-assistant";
import { LoadingConversation } from "./loading-conversation";

export type ZavSheetHandle = { present: () => void; dismiss: () => void };

/** What player and readers hand in, who open it over their material. */
export type MobileZavSheetProps = Omit<MobileContentAssistantProps, "active" | "presented"> & {
  ref?: Ref<ZavSheetHandle>;
  /** A pane at the right edge in place of a sheet. */
  inline?: boolean;
  inlineWidth?: number;
  onOpenChange?: (open: boolean) => void;
};

// The chat library, its texts and all that belongs to a conversation: player and readers open without them.
const MobileContentAssistant = lazy(async () => ({
  default: (await import("./loaded-on-use")).MobileContentAssistant,
}));

/** Below this height the content takes all there is. */
const compactHeight = 240;
/** No keyboard is lower. */
const keyboardHeight = 120;

// The same lists for all drawings: another one makes the sheet look for its place anew.
// When the window turns, the library puts a sheet anywhere but at 0: hence a hair less than the whole.
const whole = ["99.99%"];
const most = ["85%"];
/** In place of a handle: with none at all, the sheet would keep the room of the one that it had. */
const NoHandle = () => null;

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
  const { top, right, bottom, left } = useSafeAreaInsets();
  const { colors } = useThemeColors();
  const sheet = useRef<BottomSheet>(null);
  const content = useRef<View>(null);
  const [open, setOpen] = useState(false);
  /** How often it was presented; nothing is mounted before the first time. */
  const [presented, setPresented] = useState(0);
  const [height, setHeight] = useState(0);
  const [keyboard, setKeyboard] = useState<"up" | "leaves little">();
  const hasHandle = !inline && keyboard !== "leaves little";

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

  const report = useEffectEvent(() => {
    onOpenChange?.(open);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: told of each change
  useEffect(() => report(), [open]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another shape has other places to stand at
  useEffect(() => {
    if (!open || height === 0) return;
    const stand = () => sheet.current?.snapToIndex(0);
    stand();
    // Without motion the library is at the old place before it knows the new one.
    const timer = setTimeout(stand, 100);
    return () => clearTimeout(timer);
  }, [open, inline, height]);

  return (
    <View
      aria-hidden={!open}
      importantForAccessibility={open ? "auto" : "no-hide-descendants"}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={[
        styles.overlay,
        { pointerEvents: "box-none" },
        inline && { top, left: "auto", width: inlineWidth },
        !open && unseen,
      ]}
    >
      <KeyboardGauge
        onChange={(all, free) => {
          const isUp = all - free > keyboardHeight;
          setKeyboard(free - top < compactHeight ? "leaves little" : isUp ? "up" : undefined);
        }}
      />
      <BottomSheet
        ref={sheet}
        index={open ? 0 : -1}
        snapPoints={inline || keyboard ? whole : most}
        topInset={inline ? 0 : top}
        animateOnMount={false}
        enableDynamicSizing={false}
        // Text in replies can be selected, which looks like dragging.
        enableContentPanningGesture={false}
        enableHandlePanningGesture={!inline}
        enablePanDownToClose={!inline}
        enableBlurKeyboardOnGesture
        accessible={false}
        accessibilityRole={null}
        accessibilityLabel={null}
        handleComponent={hasHandle ? SheetHandle : NoHandle}
        backgroundComponent={SheetBackground}
        backdropComponent={inline ? undefined : SheetBackdrop}
        onChange={(index, position) => {
          if (index >= 0 || !open) return;
          // When the window changes its size, the library may call the sheet closed where it stands.
          const isDown = position > height / 2;
          if (isDown && !inline) dismiss();
          else sheet.current?.snapToIndex(0);
        }}
      >
        {/* The sheet stays where it is, and what it holds makes room for the keyboard: the library would lose its place. */}
        <BarBelow value={bottom}>
          <MobileKeyboardView style={styles.fill}>
            <View
              ref={content}
              // No landmark: a browser would draw it anew as another element, with an empty conversation.
              role={inline ? "group" : "dialog"}
              aria-modal={!inline || undefined}
              aria-label="Zav"
              tabIndex={-1}
              style={[
                styles.fill,
                { paddingRight: right, paddingBottom: bottom, paddingLeft: inline ? 0 : left },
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
                <SheetOpenContext value={open}>
                  <Suspense fallback={<LoadingConversation />}>
                    <MobileContentAssistant
                      active={open}
                      initialQuestion={initialQuestion}
                      presented={presented}
                      getContext={getContext}
                      getPosition={getPosition}
                    />
                  </Suspense>
                </SheetOpenContext>
              )}
            </View>
          </MobileKeyboardView>
        </BarBelow>
      </BottomSheet>
      {/* The sheet comes up over the button that opens it. */}
      {open && <Shield />}
      {open &&
        (inline ? (
          <PaneKeys pane={content} close={dismiss} />
        ) : (
          <SheetKeys sheet={content} close={dismiss} />
        ))}
    </View>
  );
}

type KeyboardGaugeProps = { onChange: (whole: number, free: number) => void };

/** Tells how much of the height around it the keyboard leaves free. */
function KeyboardGauge({ onChange }: KeyboardGaugeProps) {
  const heights = useRef({ whole: 0, free: 0 });
  const measure =
    (part: "whole" | "free") =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      heights.current[part] = nativeEvent.layout.height;
      onChange(heights.current.whole, heights.current.free);
    };
  return (
    <MobileKeyboardView
      onLayout={measure("whole")}
      style={[StyleSheet.absoluteFill, { pointerEvents: "none" }]}
    >
      <View style={styles.fill} onLayout={measure("free")} />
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
  overlay: { position: "absolute", top: 0, left: 0, right: 0, bottom: 0 },
  fill: { flex: 1 },
  pane: { borderLeftWidth: StyleSheet.hairlineWidth },
  header: { flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 16, paddingVertical: 8 },
  title: { flex: 1, fontSize: 18, lineHeight: 24, fontWeight: "700" },
});
