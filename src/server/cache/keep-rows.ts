import type { Query } from "@tanstack/react-query";

/**
 * Options for the pages of one list: while the next page or another search loads, the rows shown so far stay, so that
 * nothing jumps. Another list begins empty.
 */
export const keepRows = (...list: readonly (string | boolean | undefined)[]) => {
  const name = list.join(" ");
  return {
    meta: { list: name },
    placeholderData: <Data>(rows: Data | undefined, shown?: { meta?: Query["meta"] }) =>
      shown?.meta?.list === name ? rows : undefined,
  };
};
