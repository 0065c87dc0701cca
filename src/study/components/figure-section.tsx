import type { ReactNode } from "react";
import { TitledSurface } from "@/ui/titled-surface";
import { FigureColumns } from "./figure-columns";

/** One subject of the statistics, as high as the one beside it. */
export const FigureSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <TitledSurface title={title} style={{ flexGrow: 1 }}>
    <FigureColumns>{children}</FigureColumns>
  </TitledSurface>
);
