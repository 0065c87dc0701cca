import { StyleSheet } from "react-native";
import { type LinkTarget, PressableLink } from "./pressable-link";
import { Text } from "./text";

type TextLinkProps = LinkTarget & { label: string };

/** A line of text that leads to a further screen. */
export function TextLink({ label, ...target }: TextLinkProps) {
  return (
    <PressableLink {...target} style={styles.link}>
      <Text size="sm" tone="primary" style={styles.text}>
        {label}
      </Text>
    </PressableLink>
  );
}

const styles = StyleSheet.create({
  link: { alignSelf: "flex-start", justifyContent: "center", minHeight: 44 },
  text: { fontWeight: "600" },
});
