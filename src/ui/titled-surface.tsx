import type { ViewProps } from "react-native";
import { useMobileStyles } from "./kit-styles";
import { Surface } from "./surface";
import { Text } from "./text";

type TitledSurfaceProps = ViewProps & {
  title: string;
  /** False when the title has been localized already, or is a name. */
  localize?: boolean;
  /** A heading among several short cards. */
  small?: boolean;
  emphasis?: boolean;
};

/** A card with a heading. */
export function TitledSurface({ title, localize, small = false, children, ...rest }: TitledSurfaceProps) {
  const styles = useMobileStyles();
  return (
    <Surface {...rest}>
      <Text
        accessibilityRole="header"
        aria-level={2}
        localize={localize}
        style={small ? styles.cardTitle : styles.sectionTitle}
      >
        {title}
      </Text>
      {children}
    </Surface>
  );
}
