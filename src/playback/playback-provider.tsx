/*
 * Returns its children unchanged, without adding a context or a view.
 */
import type { ReactNode } from "react";

export function PlaybackProvider({ children }: { children: ReactNode }) {
  return children;
}
