import { type ReactNode, useState } from "react";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";

type NotePanelProps = { openLabel: string; closeLabel: string; children: ReactNode };

/** A card that shows, and reads, what is in it only once the learner opens it. */
export function NotePanel({ openLabel, closeLabel, children }: NotePanelProps) {
  const [open, setOpen] = useState(false);
  return (
    <Surface>
      <Pill
        label={open ? closeLabel : openLabel}
        active={open}
        aria-expanded={open}
        onPress={() => setOpen(!open)}
      />
      {open && children}
    </Surface>
  );
}
