import { createElement, isValidElement, type ReactNode, useEffect } from "react";
import { Text as NativeText, type TextProps as NativeTextProps } from "react-native";
import { localizeMobileNode } from "@/i18n/localizer";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { announce } from "./announce";
import { classNames } from "./class-names";
import { useStylesForClassName, useThemeColors } from "./theme";

const sizes = { sm: "text-sm", xs: "text-xs" };

export type TextProps = NativeTextProps & {
  className?: string;
  /** Smaller than running text. */
  size?: keyof typeof sizes;
  tone?: "muted" | "primary" | "danger";
  /** False for a learner's own words, titles and material, which must stay as they are. */
  localize?: boolean;
};

function textOf(node: ReactNode): string {
  if (Array.isArray(node)) return node.map(textOf).join("");
  if (isValidElement<{ children?: ReactNode }>(node)) return textOf(node.props.children);
  return typeof node === "string" || typeof node === "number" ? String(node) : "";
}

function SpokenText(props: NativeTextProps) {
  const text = textOf(props.children);
  useEffect(() => announce(text), [text]);
  return <NativeText {...props} />;
}

/** Shows Chinese screen copy in the interface language. An alert or a status is also said aloud when it comes. */
export function Text({ children, className, size, tone, localize = true, style, ...rest }: TextProps) {
  const language = useInterfaceLanguage();
  const stylesFor = useStylesForClassName();
  const { colors, danger } = useThemeColors();
  const tones = { muted: colors.mutedForeground, primary: colors.primary, danger };
  const content = localize ? localizeMobileNode(children, language) : children;
  const isNews = rest.role === "alert" || rest.role === "status" || rest.accessibilityRole === "alert";
  return createElement(
    isNews ? SpokenText : NativeText,
    // Browsers know the language, and with it the voice and the letter forms, by another name.
    {
      lang: rest.accessibilityLanguage,
      ...rest,
      style: [
        stylesFor(classNames("text-base text-foreground", size && sizes[size], className)),
        tone && { color: tones[tone] },
        style,
      ],
    },
    // Spread, because React would ask for keys if the children came back as one list.
    ...(Array.isArray(content) ? content : [content]),
  );
}
