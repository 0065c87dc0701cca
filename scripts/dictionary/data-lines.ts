import { readFileSync } from "node:fs";
import path from "node:path";

/** The lines of a data file beside this one, without its comments. */
export const dataLines = (file: string) =>
  readFileSync(path.join(__dirname, file), "utf8")
    .split("\n")
    .filter((line) => line.trim() && !line.startsWith("#"));

/** The same for files whose columns are parted by bars. */
export const dataRows = (file: string) =>
  dataLines(file).map((line) => line.split("|").map((column) => column.trim()));
