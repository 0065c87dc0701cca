import { createContext, type ReactNode, use, useState } from "react";
import type { LayoutChangeEvent } from "react-native";

const FigureWidths = createContext({
  label: 0,
  value: 0,
  measured: (_: "label" | "value", _width: number) => {},
});

/** Rows whose bars are to be compared: labels and figures are as wide in each, so that all bars have one scale. */
export function FigureColumns({ children }: { children: ReactNode }) {
  const [widths, setWidths] = useState({ label: 0, value: 0 });
  const measured = (column: "label" | "value", width: number) =>
    setWidths((known) => (width > known[column] ? { ...known, [column]: width } : known));
  return <FigureWidths value={{ ...widths, measured }}>{children}</FigureWidths>;
}

/** For the text in one column of a row. */
export function useFigureColumn(column: "label" | "value") {
  const { measured, ...widths } = use(FigureWidths);
  return {
    minWidth: widths[column],
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => measured(column, nativeEvent.layout.width),
  };
}
