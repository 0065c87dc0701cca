/*
 * Joins the place a learner has browsed to with the query that lists its files; the answer may in
 * turn correct the place through `settleBrowser`.
 */
import { useState } from "react";
import { settleBrowser, startBrowsing } from "./drive-browser";
import { type MobileBaiduConnection, useMobileBaiduFilesQuery } from "./queries";

type DriveBrowserOptions = {
  userId: string;
  connection: MobileBaiduConnection | undefined;
  enabled: boolean;
};

/** The place in the drive and the files that lie there. */
export function useDriveBrowser({ userId, connection, enabled }: DriveBrowserOptions) {
  const { connected, connectionId, accountId } = connection ?? {};
  const scope = JSON.stringify([connected, connectionId, accountId]);
  const [state, change] = useState(() => startBrowsing(scope));
  const { view, dir, search } = state;
  const category = view === "folders" ? undefined : view;
  const listing = useMobileBaiduFilesQuery({
    accountId,
    connectionId,
    userId,
    enabled,
    category,
    dir,
    search,
  });
  const settled = settleBrowser(state, scope, listing.data?.supportsCategories);
  // Setting state during render makes React render again before it goes on to the children. The
  // identity check ends that loop once `settleBrowser` hands back the same object.
  if (settled !== state) change(settled);
  return { state: settled, change, listing };
}

export type DriveBrowserModel = ReturnType<typeof useDriveBrowser>;
