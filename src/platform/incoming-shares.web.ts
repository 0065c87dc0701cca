import type { IncomingShares } from "./incoming-shares";

/** Nothing is shared with a page. */
export const incomingShares: IncomingShares = {
  pending: () => [],
  resolve: async () => [],
  clear: () => {},
  folders: [],
  appId: undefined,
};
