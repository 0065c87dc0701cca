import type { ReactNode } from "react";

// To a browser the sheet says by itself that it is modal.

export const useSheetAbove = () => {};

export const BeneathSheets = ({ children }: { children: ReactNode }) => children;
