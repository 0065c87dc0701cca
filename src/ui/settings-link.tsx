/*
 * Joins a pressable link with the shared settings row, so that a row which navigates looks like
 * one that acts.
 */
import type { Href } from "expo-router";
import { PressableLink } from "./pressable-link";
import { SettingsRowContent, type SettingsRowProps, useSettingsRow } from "./settings-row";

type SettingsLinkProps = SettingsRowProps & { href: Href; value?: string };

/** A row that leads to a further screen. */
export function SettingsLink({ href, ...content }: SettingsLinkProps) {
  // The frame and the content both follow `plain`, so they change together.
  return (
    <PressableLink href={href} accessibilityRole="button" style={useSettingsRow(content.plain).frame}>
      <SettingsRowContent {...content} chevron />
    </PressableLink>
  );
}
