import type { ReactNode } from "react";
import { TitledSurface } from "@/ui/titled-surface";

/** One subject of the statistics, as high as the one beside it. */
export const FigureSection = (props: { title: string; children: ReactNode }) => (
  <TitledSurface {...props} style={{ flexGrow: 1 }} />
);
