import { useEffect, useRef, useState } from "react";
import { startAuthorization } from "@/account/connections/queries";
import { openAddress } from "@/platform/open-address";
import { useSingleMutation } from "@/server/cache/use-single-mutation";

/** Leads the learner to the drive's own page for the consent, once they have agreed here. */
export function useDriveAuthorization(visible: boolean) {
  const [asking, setAsking] = useState(false);
  /** The present visit of the section; nothing while it is out of view. */
  const visit = useRef<object>(undefined);
  useEffect(() => {
    if (!visible) return;
    visit.current = {};
    return () => {
      visit.current = undefined;
      setAsking(false);
    };
  }, [visible]);

  const authorization = useSingleMutation({
    async mutationFn() {
      const begun = visit.current;
      // A late answer must not open a browser over whatever the learner does now, nor complain.
      const isCurrent = () => begun !== undefined && visit.current === begun;
      try {
        const address = await startAuthorization({ provider: "baidu_netdisk", mcp: false }, undefined);
        if (isCurrent()) await openAddress(address);
      } catch (error) {
        if (isCurrent()) throw error;
      }
    },
  });
  return {
    asking,
    connecting: authorization.isPending,
    failed: authorization.isError,
    ask: () => setAsking(true),
    close: () => setAsking(false),
    confirm: () => {
      setAsking(false);
      authorization.mutate();
    },
  };
}
