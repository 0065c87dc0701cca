import { useRouter } from "expo-router";
import { useEffect, useState } from "react";
import { Store } from "@/platform/store";
import { queryClient } from "@/server/cache/query-client";
import { removeAccountRemains } from "@/server/session/account-remains";
import { getAuthStatus, subscribeAuthStatus } from "@/server/session/auth-status";
import { authStorage } from "@/server/session/auth-storage";
import { clearSession } from "@/server/session/session";
import { createAccountDeletion } from "./account-deletion";
import { deletionApi } from "./deletion-api";

/** Whether the learner is still to be told that their account was deleted. */
export const {
  getState: getAccountDeletionNotice,
  subscribe: subscribeAccountDeletionNotice,
  set: setAccountDeletionNotice,
} = new Store(false);

export const accountDeletion = createAccountDeletion({
  storage: authStorage,
  api: deletionApi,
  cache: queryClient,
  clearSession,
  removeRemains: removeAccountRemains,
  showNotice: () => setAccountDeletionNotice(true),
});

/** Where a deletion ends. */
export const afterDeletion = { pathname: "/login", params: { accountDeleted: "true" } } as const;

/** Completes a deletion whose end this device has missed. Answers with the gate that every sign-in passes. */
export function useDeletionReceiptRecovery() {
  const router = useRouter();
  const [gate] = useState(() => accountDeletion.createGate());
  useEffect(() => {
    let mounted = true;
    gate
      .recover(() => mounted)
      .then(
        (completed) => {
          if (completed && mounted) router.replace(afterDeletion);
        },
        // Without an answer the receipt stays for the next visit.
        () => {},
      );
    const unsubscribe = subscribeAuthStatus(() => {
      // Without an answer the sign-in screen asks again.
      if (getAuthStatus() === "authenticated") gate.completeLogin().catch(() => {});
    });
    return () => {
      mounted = false;
      unsubscribe();
    };
  }, [gate, router]);
  return gate.beginLogin;
}
