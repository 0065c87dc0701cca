/*
 * Shows a short label in the primary colour as a link to another screen.
 */
import type { Href } from "expo-router";
import { StyleSheet } from "react-native";
import { PressableLink } from "./pressable-link";
import { Text } from "./text";

type TextLinkProps = { href: Href; label: string };

/** A line of text that leads to a further screen. */
export function TextLink({ href, label }: TextLinkProps) {
  return (
    <PressableLink href={href} style={styles.link}>
      <Text size="sm" tone="primary" style={styles.text}>
        {label}
      </Text>
    </PressableLink>
  );
}

/**
 * The small text gets a press area 44 high, while `flex-start` keeps it from stretching across a
 * column.
 */
const styles = StyleSheet.create({
  link: { alignSelf: "flex-start", justifyContent: "center", minHeight: 44 },
  text: { fontWeight: "600" },
});
