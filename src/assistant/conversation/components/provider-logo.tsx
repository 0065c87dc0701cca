/*
 * Draws the mark of a model's provider from a table of SVG paths. They are drawn in a box of 24 by
 * 24, shown at 16, and filled with the foreground color of the theme.
 */
import Svg, { Path } from "react-native-svg";
import { useThemeColors } from "@/ui/theme";

type Logo = { name: string; path: string };

const petal = "M12 12 L15.2 5.6 A3.6 3.6 0 0 0 8.8 5.6 Z";

/**
 * Keys are matched exactly: "qwen" is found, "Qwen" isn't.
 */
const logos: Record<string, Logo> = {
  // A whale with its tail up.
  deepseek: {
    name: "DeepSeek",
    path: "M2 9C2 15 6 19 11.5 19C15.5 19 18.5 16.5 19 12.5C21 12 22 10 22 7.5C20.5 8.5 19 8.5 18 7C17.5 9 16 10.5 14 10.5C11 10.5 9.5 7 6 7C4 7 2.5 7.7 2 9Z",
  },
  openai: { name: "OpenAI", path: petal },
  // A star in a hexagon.
  qwen: {
    name: "Qwen",
    path: "M12 2L20.7 7V17L12 22L3.3 17V7ZM12 6.5L10.4 10.4L6.3 10.7L9.5 13.3L8.5 17.3L12 15.1L15.5 17.3L14.5 13.3L17.7 10.7L13.6 10.4Z",
  },
};

/** Who makes a model; nothing for makers without a mark. */
export function ProviderLogo({ provider = "" }: { provider?: string }) {
  const { colors } = useThemeColors();
  // `Object.hasOwn` keeps inherited names out: "constructor" would otherwise yield a function and
  // not a logo.
  const logo = Object.hasOwn(logos, provider) ? logos[provider] : undefined;
  if (!logo) return null;
  return (
    <Svg width={16} height={16} viewBox="0 0 24 24" role="img" aria-label={logo.name}>
      <Path d={logo.path} fill={colors.foreground} fillRule="evenodd" />
    </Svg>
  );
}
