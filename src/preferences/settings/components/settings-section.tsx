/*
 * Frames a group of settings in a surface, under a title that is marked as a level two header for
 * assistive technology.
 */
import type { ReactNode } from "react";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";

export function SettingsSection({ title, children }: { title: string; children: ReactNode }) {
  const kit = useMobileStyles();
  return (
    <Surface>
      <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
        {title}
      </Text>
      {children}
    </Surface>
  );
}
