/*
 * Frames its children in a Surface below a level-two heading, which assistive technology can
 * announce as a header; it keeps no state and passes emphasis straight on to the Surface.
 */
import type { ReactNode } from "react";
import { useMobileStyles } from "@/ui/kit-styles";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";

type NoteSectionProps = { title: string; emphasis?: boolean; children: ReactNode };

/** One headed card of the note page. */
export function NoteSection({ title, emphasis, children }: NoteSectionProps) {
  const kit = useMobileStyles();
  return (
    <Surface emphasis={emphasis}>
      <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
        {title}
      </Text>
      {children}
    </Surface>
  );
}
