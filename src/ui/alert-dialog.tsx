import { type ReactNode, useId, useRef } from "react";
import { Modal, Pressable, ScrollView, StyleSheet, View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { Button, ButtonText } from "./button";
import { focusControl } from "./focus-control";
import { useMobileStyles } from "./kit-styles";
import { Text } from "./text";

type AlertDialogProps = {
  title: string;
  /** False when the title has been localized already. */
  localize?: boolean;
  children?: ReactNode;
  /** The harmless way out. It takes the focus, and leaving by the backdrop, Escape or "back" means the same. */
  cancel?: { label: string; onPress: () => void };
  actions: { label: string; onPress: () => void; destructive?: boolean }[];
  /** Locks the dialog while an action runs. */
  pending?: boolean;
};

/** Open as long as it is mounted. */
export function AlertDialog({
  title,
  localize,
  children,
  cancel,
  actions,
  pending = false,
}: AlertDialogProps) {
  const styles = useMobileStyles();
  const titleId = useId();
  const cancelControl = useRef<View>(null);
  const still = useReducedMotion();
  const leave = () => {
    if (!pending) cancel?.onPress();
  };
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      supportedOrientations={["portrait", "landscape"]}
      animationType={still ? "none" : "fade"}
      aria-labelledby={titleId}
      onRequestClose={leave}
      onShow={() => focusControl(cancelControl.current)}
    >
      <View style={dialog.root}>
        {/* A plain view: as a button it would take the keyboard's focus before the dialog does. */}
        <View style={dialog.backdrop} onStartShouldSetResponder={() => true} onResponderRelease={leave} />
        <View
          role="alertdialog"
          aria-modal
          aria-labelledby={titleId}
          style={[styles.surface, dialog.content]}
        >
          <Text nativeID={titleId} localize={localize}>
            {title}
          </Text>
          {children && (
            <ScrollView style={dialog.body} contentContainerStyle={dialog.bodyContent}>
              {children}
            </ScrollView>
          )}
          {cancel && (
            <Pressable
              ref={cancelControl}
              accessibilityRole="button"
              disabled={pending}
              onPress={cancel.onPress}
              style={({ pressed }) => [
                styles.pill,
                pressed && { opacity: 0.7 },
                pending && styles.pillDisabled,
              ]}
            >
              <Text style={styles.pillText}>{cancel.label}</Text>
            </Pressable>
          )}
          {actions.map(({ label, onPress, destructive }) => (
            <Button
              key={label}
              disabled={pending}
              onPress={onPress}
              style={destructive && dialog.destructive}
            >
              <ButtonText style={destructive && dialog.destructiveText}>{label}</ButtonText>
            </Button>
          ))}
        </View>
      </View>
    </Modal>
  );
}

const dialog = StyleSheet.create({
  root: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: "#0008" },
  content: { width: "100%", maxWidth: 420, maxHeight: "100%" },
  body: { flexGrow: 0, flexShrink: 1 },
  bodyContent: { gap: 12 },
  destructive: { backgroundColor: "#b42318" },
  destructiveText: { color: "#fff" },
});
