import { type ReactNode, useId, useRef } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { Button, ButtonText } from "./button";
import { useMobileStyles } from "./kit-styles";
import { Overlay } from "./overlay";
import { Pill } from "./pill";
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
  // A notice has one answer, which is the way out as well.
  const wayOut = cancel ?? (actions.length === 1 ? actions[0] : undefined);
  const leave = () => {
    if (!pending) wayOut?.onPress();
  };
  return (
    <Overlay aria-labelledby={titleId} initialFocus={cancelControl} onClose={leave}>
      {/* A plain view: as a button it would take the keyboard's focus before the dialog does. */}
      <View style={dialog.backdrop} onStartShouldSetResponder={() => true} onResponderRelease={leave} />
      <View role="alertdialog" aria-modal aria-labelledby={titleId} style={[styles.surface, dialog.content]}>
        <Text nativeID={titleId} localize={localize}>
          {title}
        </Text>
        {children && (
          <ScrollView style={dialog.body} contentContainerStyle={dialog.bodyContent}>
            {children}
          </ScrollView>
        )}
        {cancel && (
          <Pill ref={cancelControl} label={cancel.label} disabled={pending} onPress={cancel.onPress} />
        )}
        {actions.map(({ label, onPress, destructive }) => (
          <Button key={label} disabled={pending} onPress={onPress} style={destructive && dialog.destructive}>
            <ButtonText style={destructive && dialog.destructiveText}>{label}</ButtonText>
          </Button>
        ))}
      </View>
    </Overlay>
  );
}

const dialog = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: "#0008" },
  content: { width: "100%", maxWidth: 420, maxHeight: "100%" },
  body: { flexGrow: 0, flexShrink: 1 },
  bodyContent: { gap: 12 },
  destructive: { backgroundColor: "#b42318" },
  destructiveText: { color: "#fff" },
});
