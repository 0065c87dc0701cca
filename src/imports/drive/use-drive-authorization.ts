import { useEffect, useRef, useState } from "react";
import { openAddress } from "@/platform/open-address";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { useStartMobileBaiduAuthorizationMutation } from "./queries";

/** The learner signs in there. */
async function openSecurely(address: string) {
  if (!/^https:/i.test(address)) throw new Error("Authorization requires a secure browser URL");
  await openAddress(address);
}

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

  const { mutateAsync: startAuthorization } = useStartMobileBaiduAuthorizationMutation();
  const authorization = useSingleMutation({
    async mutationFn() {
      const begun = visit.current;
      // A late answer must not open a browser over whatever the learner does now, nor complain.
      const isCurrent = () => begun !== undefined && visit.current === begun;
      try {
        const address = await startAuthorization();
        if (isCurrent()) await openSecurely(address);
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
