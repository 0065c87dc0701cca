/*
 * Builds the frame around one message: a context, a bubble or full-width block, and a row of
 * buttons. `Message` puts the role and the message into the context, and `MessageContent` and
 * `MessageToolbar` read the role from it, so both must be drawn inside a `Message`. A caller's
 * style comes last in each list and wins over the one set here.
 */
import { createContext, memo, type RefAttributes, use, useMemo } from "react";
import { StyleSheet, View, type ViewProps } from "react-native";
import { styleIn } from "@/ui/pressable-view";
import { useThemeColors } from "@/ui/theme";
import type { ZavMessage } from "../../records/messages";
import { ChatButton, type ChatButtonProps } from "./chat-button";

type MessageScope = Readonly<{ role: ZavMessage["role"]; message: ZavMessage }>;
/**
 * The `role` of `ViewProps` is the one for accessibility. It is taken out so that the name can say
 * who speaks, and `Message` doesn't pass it on to its view.
 */
type MessageProps = Omit<ViewProps, "role"> & RefAttributes<View> & MessageScope;

const MessageContext = createContext<MessageScope | undefined>(undefined);

function useMessage() {
  const scope = use(MessageContext);
  if (!scope) throw new Error("Chat AI message components require <Message>.");
  return scope;
}

/** One message; what stands inside asks it who speaks. */
export const Message = memo(function Message({ role, message, style, ...rest }: MessageProps) {
  // A new object at each drawing would make all readers of the context draw again, in spite of
  // their `memo`.
  const scope = useMemo(() => ({ role, message }), [role, message]);
  return (
    <MessageContext value={scope}>
      <View {...rest} style={[styles.message, style]} />
    </MessageContext>
  );
});

/** A bubble around the learner's words, the whole width for all others. */
export const MessageContent = memo(function MessageContent({ style, ...rest }: ViewProps) {
  const { colors } = useThemeColors();
  const isOwn = useMessage().role === "user";
  return (
    <View
      {...rest}
      style={[isOwn ? [styles.bubble, { backgroundColor: colors.secondary }] : styles.reply, style]}
    />
  );
});

/** What can be done with a reply. */
export const MessageToolbar = memo(function MessageToolbar({ style, ...rest }: ViewProps) {
  // The user's own messages get no toolbar, even if a caller puts one in.
  if (useMessage().role === "user") return null;
  return <View {...rest} style={[styles.toolbar, style]} />;
});

type MessageActionProps = Omit<ChatButtonProps, "label"> & {
  /** Chinese copy, read aloud. */
  tooltip: string;
};

/**
 * The style is a function because it depends on the state of the press: `styleIn` gets that state
 * together with the caller's style.
 */
export const MessageAction = ({ tooltip, style, ...rest }: MessageActionProps) => (
  <ChatButton {...rest} label={tooltip} style={(state) => [styles.action, styleIn(state, style)]} />
);

const styles = StyleSheet.create({
  message: { width: "100%", minWidth: 0, gap: 8 },
  bubble: {
    alignSelf: "flex-end",
    maxWidth: "90%",
    gap: 8,
    borderRadius: 22,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  reply: { alignSelf: "flex-start", width: "100%", gap: 10 },
  toolbar: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 4 },
  action: { width: 32, height: 32, borderRadius: 8 },
});
