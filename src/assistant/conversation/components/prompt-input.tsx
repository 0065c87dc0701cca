/*
 * Provides the pieces of the field in which a question is written: frame, text, footer, tools and
 * submit button. The text itself lives with the caller. `PromptInput` takes it as `value` and
 * shares it through a context, together with the functions to change, send and stop. The textarea
 * and the submit button read that context and must stand inside `PromptInput`; the footer, the
 * tools and the small buttons don't need it.
 */
import { createContext, type ReactNode, use, useMemo, useState } from "react";
// biome-ignore lint/style/noRestrictedImports: the small controls of a conversation fade in their own way
import { Pressable, StyleSheet, useWindowDimensions, View, type ViewProps } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Input, type InputProps } from "@/ui/input";
import { styleIn } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { framedField } from "../browser-styles";
import { ChatButton, type ChatButtonProps } from "./chat-button";

type PromptScope = Readonly<{
  text: string;
  setText: (text: string) => void;
  onSubmit: () => void;
  onStop: () => void;
  /** Nothing can be sent. */
  disabled: boolean;
  /** A reply is being written. */
  busy: boolean;
}>;

const PromptContext = createContext<PromptScope | undefined>(undefined);

/**
 * The context is undefined outside `PromptInput`, so a misplaced piece fails at its first drawing
 * and not at the first press.
 */
function usePrompt() {
  const scope = use(PromptContext);
  if (!scope) throw new Error("Chat AI input components require <PromptInput>.");
  return scope;
}

/**
 * Outside, the text goes by `value` and `onValueChange`, as in other controlled fields; in the
 * context the same two are `text` and `setText`.
 */
type PromptInputProps = ViewProps &
  Omit<PromptScope, "text" | "setText"> & {
    value: string;
    onValueChange: (text: string) => void;
    children: ReactNode;
  };

/** The frame in which a question is written; what stands inside shares its text. */
export function PromptInput(props: PromptInputProps) {
  // `children` stays in `rest` and so reaches the view below.
  const { value, onValueChange, onSubmit, onStop, disabled, busy, style, ...rest } = props;
  const { colors } = useThemeColors();
  // Serves only the color of the border. It relies on the focus and blur events of the field
  // inside coming up to the frame's view.
  const [focused, setFocused] = useState(false);
  // Typing changes `value` and so makes a new scope each time. Between keystrokes the scope stays
  // the same only if the caller's callbacks do.
  const scope = useMemo(
    () => ({ text: value, setText: onValueChange, onSubmit, onStop, disabled, busy }),
    [value, onValueChange, onSubmit, onStop, disabled, busy],
  );
  return (
    <PromptContext value={scope}>
      <View
        {...rest}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[
          styles.frame,
          {
            borderColor: focused ? colors.mutedForeground : colors.border,
            backgroundColor: colors.secondary,
          },
          style,
        ]}
      />
    </PromptContext>
  );
}

/** Gives way down to one line of text. */
export function PromptInputBody({ style, ...rest }: ViewProps) {
  // The minimum grows with the device's font scale, so that one line still fits: at scale 1 it is
  // 22 + 22 = 44, at 1.5 it is 22 + 33 = 55.
  const { fontScale } = useWindowDimensions();
  return <View {...rest} style={[styles.body, { minHeight: 22 + lineHeight * fontScale }, style]} />;
}

/** Return begins a new line: only the button sends. */
export function PromptInputTextarea({ style, ...rest }: Omit<InputProps, "value" | "onChangeText">) {
  // The shared text and its setter come after `rest`, so no prop of the caller can cut the field
  // off from the context.
  const { text, setText } = usePrompt();
  return (
    <Input
      {...(rest as InputProps)}
      multiline
      value={text}
      onChangeText={setText}
      style={[styles.textarea, framedField, style]}
    />
  );
}

export const PromptInputFooter = ({ style, ...rest }: ViewProps) => (
  <View {...rest} style={[styles.footer, style]} />
);

export const PromptInputTools = ({ style, ...rest }: ViewProps) => (
  <View {...rest} style={[styles.tools, style]} />
);

type PromptInputButtonProps = Omit<ChatButtonProps, "selected"> & { active?: boolean };

/**
 * `active` is passed on as `selected`. The size in `styles.button` is a minimum, so a button with
 * text inside can grow wider.
 */
export const PromptInputButton = ({ active, style, ...rest }: PromptInputButtonProps) => (
  <ChatButton {...rest} selected={active} style={(state) => [styles.button, styleIn(state, style)]} />
);

/** Sends the question, or stops the reply while one is written. */
export function PromptInputSubmit({ accessibilityLabel }: { accessibilityLabel: string }) {
  const { disabled, busy, onSubmit, onStop } = usePrompt();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // `disabled` concerns sending only. While a reply is written the button must still stop it, so
  // `disabled` and `busy` together leave it unlocked.
  const locked = disabled && !busy;
  // The glyph ignores the font scale because the round button has a fixed size of 36.
  return (
    <Pressable
      role="button"
      aria-label={copy(accessibilityLabel)}
      hitSlop={4}
      disabled={locked}
      onPress={busy ? onStop : onSubmit}
      style={({ pressed }) => [
        styles.submit,
        { backgroundColor: colors.foreground, opacity: locked ? 0.35 : pressed ? 0.7 : 1 },
      ]}
    >
      <Text
        localize={false}
        allowFontScaling={false}
        style={[styles.glyph, { fontSize: busy ? 14 : 24, color: colors.background }]}
      >
        {busy ? "■" : "↑"}
      </Text>
    </Pressable>
  );
}

/**
 * Shared by the text style and the minimum in `PromptInputBody`, so the two change together.
 * `styles` reads it as soon as the module loads, so it has to stand before that.
 */
const lineHeight = 22;

const styles = StyleSheet.create({
  // Where there is little room the text gives way, and the buttons stay in sight.
  frame: { flexShrink: 1, borderWidth: StyleSheet.hairlineWidth, borderRadius: 24, padding: 8, gap: 8 },
  body: { flexShrink: 1, gap: 8 },
  textarea: {
    flexShrink: 1,
    minHeight: 44,
    maxHeight: 130,
    borderWidth: 0,
    borderRadius: 12,
    backgroundColor: "transparent",
    paddingHorizontal: 8,
    paddingVertical: 10,
    fontSize: 15,
    lineHeight,
  },
  footer: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 4 },
  tools: { flexDirection: "row", flexWrap: "wrap", flexShrink: 0, alignItems: "center", gap: 2 },
  button: { minWidth: 32, minHeight: 32, borderRadius: 16 },
  submit: { width: 36, height: 36, alignItems: "center", justifyContent: "center", borderRadius: 18 },
  glyph: { lineHeight: 28 },
});
