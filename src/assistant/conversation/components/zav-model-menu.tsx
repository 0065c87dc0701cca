/*
 * Opens a list of models above its button and reports the choice. A press measures the button, and
 * the stored `anchor` both opens the overlay and places the list. Closing takes two steps:
 * `isClosing` replaces the list with `Closing`, which draws nothing while the overlay stays up,
 * and once `useSettled` turns true `leave` clears the anchor. A menu that becomes disabled or a
 * window that changes its width takes the same way out.
 */
import Check from "lucide-react-native/icons/check";
import ChevronDown from "lucide-react-native/icons/chevron-down";
import ImageIcon from "lucide-react-native/icons/image";
import { type RefAttributes, useEffect, useEffectEvent, useRef, useState } from "react";
// biome-ignore lint/style/noRestrictedImports: the small controls of a conversation fade in their own way
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Backdrop, Overlay } from "@/ui/overlay";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useSettled } from "@/ui/use-settled";
import { PromptInputButton } from "./prompt-input";
import { ProviderLogo } from "./provider-logo";

/**
 * Not every entry need be a model: a line for loading or retrying has no provider, image support
 * or selection, and its slots stay empty.
 */
export type ZavModelMenuItem = {
  id: string;
  /** Shown as it is, like what is read aloud in its place. */
  label: string;
  /**
   * Read aloud in place of `label`, so it can put into words what the row shows as an icon.
   */
  accessibilityLabel?: string;
  provider?: string;
  supportsImages?: boolean;
  selected?: boolean;
  disabled?: boolean;
  onSelect: () => void;
};

type ZavModelMenuProps = { label: string; disabled: boolean; items: readonly ZavModelMenuItem[] };

/** Names the model that answers, and lists the others above itself. */
export function ZavModelMenu({ label, disabled, items }: ZavModelMenuProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  const window = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const trigger = useRef<View>(null);
  const list = useRef<View>(null);
  // Undefined while the menu is closed. Otherwise it holds the button's right and top edges within
  // the window, and the window's width at that moment, by which a later turn is noticed.
  const [anchor, setAnchor] = useState<{ right: number; top: number; window: number }>();
  // Measured at each opening, since the button may have moved since the last one. Without a
  // mounted button nothing opens.
  const open = () =>
    trigger.current?.measureInWindow((x, y, width) =>
      setAnchor({ right: x + width, top: y, window: window.width }),
    );
  // At most 380, with 12 left free on either side: a window of 390 gives 366, one of 800 gives
  // 380.
  const width = Math.min(380, window.width - 2 * edge);
  const [isClosing, setIsClosing] = useState(false);
  /** The button stands elsewhere by now. */
  const isTurned = anchor?.window !== window.width;
  // Clearing the anchor here would take the overlay away at once and let a second press through to
  // what lies below.
  const close = () => setIsClosing(true);
  // Both are reset together; if `isClosing` stayed true, the next opening would go straight to
  // closing.
  const leave = () => {
    setAnchor(undefined);
    setIsClosing(false);
  };
  // The list stands 6 above the button and grows upward. Its right edge meets the button's unless
  // that would push it past the left margin: at a width of 366 and a right edge at 200, max(12,
  // -166) gives 12. The height is limited too: with the button at 700 and a safe area of 50 it is
  // 700 - 50 - 12 = 638, and a longer list scrolls.
  return (
    <>
      <ZavModelMenuTrigger ref={trigger} label={label} disabled={disabled} onPress={open} />
      {anchor && (
        <Overlay aria-label={copy("选择模型")} initialFocus={list} onClose={close}>
          {isClosing || disabled || isTurned ? (
            <Closing onEnd={leave} />
          ) : (
            <>
              <Backdrop label="关闭面板" onPress={close} />
              <View
                ref={list}
                tabIndex={-1}
                style={[
                  styles.menu,
                  {
                    left: Math.max(edge, anchor.right - width),
                    bottom: window.height - anchor.top + 6,
                    width,
                    maxHeight: anchor.top - top - edge,
                    backgroundColor: colors.card,
                    borderColor: colors.border,
                  },
                ]}
              >
                <ScrollView>
                  <ZavModelMenuItems
                    disabled={disabled}
                    items={items.map(({ onSelect, ...item }) => ({
                      ...item,
                      // Wraps the entry's own action so that each choice also closes the menu,
                      // whatever the entry does.
                      onSelect() {
                        close();
                        onSelect();
                      },
                    }))}
                  />
                </ScrollView>
              </View>
            </>
          )}
        </Overlay>
      )}
    </>
  );
}

/** Keeps the second half of a double press from what lies below: it may begin another conversation, or cost credits. */
function Closing({ onEnd }: { onEnd: () => void }) {
  const isSettled = useSettled();
  // `leave` is a new function at each drawing. As an effect event the latest one is called without
  // being a dependency, so the effect runs only when `isSettled` changes.
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (isSettled) end();
  }, [isSettled]);
  return null;
}

type TriggerProps = RefAttributes<View> & { label: string; disabled: boolean; onPress: () => void };

/**
 * A long name is cut to one line and the button can shrink, while `label` still carries the whole
 * name.
 */
export function ZavModelMenuTrigger({ label, disabled, onPress, ref }: TriggerProps) {
  const { colors } = useThemeColors();
  return (
    <PromptInputButton ref={ref} label={label} disabled={disabled} onPress={onPress} style={styles.trigger}>
      <Text localize={false} numberOfLines={1} tone="muted" size="xs" style={styles.triggerLabel}>
        {label}
      </Text>
      <ChevronDown size={14} color={colors.mutedForeground} aria-hidden />
    </PromptInputButton>
  );
}

type ItemsProps = { items: readonly ZavModelMenuItem[]; disabled: boolean };

export function ZavModelMenuItems({ items, disabled }: ItemsProps) {
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  return items.map((item) => {
    // The whole menu or the entry itself can lock a row; it then takes no press and fades to 0.4.
    const isLocked = disabled || item.disabled === true;
    // The slots have a fixed width and are drawn even when empty, so that labels and icons line up
    // from row to row.
    return (
      <Pressable
        key={item.id}
        role="button"
        aria-label={item.accessibilityLabel ?? item.label}
        aria-selected={item.selected ?? false}
        aria-pressed={item.selected || undefined}
        disabled={isLocked}
        onPress={item.onSelect}
        style={({ pressed }) => [styles.row, { opacity: isLocked ? 0.4 : pressed ? 0.65 : 1 }]}
      >
        <View style={styles.slot}>
          <ProviderLogo provider={item.provider} />
        </View>
        <Text localize={false} size="sm" style={styles.label}>
          {item.label}
        </Text>
        <View style={styles.slot}>
          {item.supportsImages && (
            <ImageIcon size={15} color={colors.mutedForeground} aria-label={copy("支持图片")} />
          )}
        </View>
        <View style={styles.slot}>
          {item.selected && <Check size={16} color={colors.primary} aria-hidden />}
        </View>
      </Pressable>
    );
  });
}

/**
 * The margin between the list and the sides of the window, also taken off its greatest height.
 */
const edge = 12;

const styles = StyleSheet.create({
  menu: {
    position: "absolute",
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 16,
    paddingVertical: 6,
    boxShadow: "0 10px 30px rgba(25, 26, 35, 0.18)",
  },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 12,
    paddingVertical: 4,
  },
  slot: { width: 18, alignItems: "center" },
  label: { flex: 1 },
  trigger: { flexDirection: "row", flexShrink: 1, minWidth: 0, gap: 2, paddingHorizontal: 8 },
  triggerLabel: { flexShrink: 1 },
});
