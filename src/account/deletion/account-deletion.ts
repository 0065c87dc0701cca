import { type DeletionConfirmation, type DeletionReceipt, deletionReceiptSchema } from "./deletion-records";

const receiptKey = "account-deletion-receipt";

export type DeletionServices = {
  storage: {
    getItem: (key: string) => string | null;
    setItem: (key: string, value: string) => void;
    deleteItem: (key: string) => Promise<void>;
  };
  api: {
    confirm: (input: DeletionConfirmation) => Promise<{ deleted: boolean }>;
    status: (receiptToken: string) => Promise<{ deleted: boolean }>;
  };
  cache: { cancelQueries: () => Promise<void>; clear: () => void };
  clearSession: () => Promise<void>;
  removeRemains: (userId: string, isLast: boolean) => Promise<void>;
  showNotice: () => void;
};

type Confirmation = DeletionConfirmation & { retryAfter: number; userId: string };

/**
 * Carries a deletion to its end on this device. The server may delete the account while the reply is lost, the screen
 * is left or the app is killed; the receipt that was stored before then tells what happened.
 */
export function createAccountDeletion({
  storage,
  api,
  cache,
  clearSession,
  removeRemains,
  showNotice,
}: DeletionServices) {
  let cleaningUp: Promise<void> | undefined;

  function readReceipt() {
    try {
      return deletionReceiptSchema.safeParse(JSON.parse(storage.getItem(receiptKey) ?? "null")).data;
    } catch {
      return undefined;
    }
  }

  async function removeEverything({ userId, isOutlived }: Pick<DeletionReceipt, "userId" | "isOutlived">) {
    if (!isOutlived) {
      showNotice();
      await clearSession().catch(() => {});
      cache.clear();
    }
    await removeRemains(userId, !isOutlived);
    // Last: until then a killed app takes up the work at its next start.
    await storage.deleteItem(receiptKey).catch(() => {});
  }

  /** Nothing of the account stays behind. The section and the sign-in screen may both ask; it is done once. */
  function cleanUp(account: Parameters<typeof removeEverything>[0]) {
    cleaningUp ??= removeEverything(account).finally(() => {
      cleaningUp = undefined;
    });
    return cleaningUp;
  }

  return {
    /** Whether this learner's earlier request went through without this device hearing of it. */
    async wasDeleted(userId: string) {
      const receipt = readReceipt();
      return receipt?.userId === userId && (await api.status(receipt.receiptToken)).deleted;
    },

    /** Completes when the account is gone; fails when it is not, or when nobody can tell. */
    async confirm({ retryAfter, userId, ...input }: Confirmation) {
      const { requestId, receiptToken } = input;
      storage.setItem(receiptKey, JSON.stringify({ requestId, receiptToken, retryAfter, userId }));
      let failure: unknown;
      try {
        if ((await api.confirm(input)).deleted) return;
        failure = new Error("The account was not deleted");
      } catch (error) {
        failure = error;
      }
      if (!(await api.status(receiptToken)).deleted) throw failure;
    },

    async finish(userId: string, isMounted: () => boolean) {
      await cache.cancelQueries();
      // If the learner has left this screen meanwhile, the sign-in screen does the rest.
      if (!isMounted()) return false;
      await cleanUp({ userId, isOutlived: false });
      return true;
    },

    /** Keeps a sign-in and the completion of an earlier deletion apart. One for each visit of the sign-in screen. */
    createGate() {
      let loginBegun = false;
      return {
        beginLogin() {
          if (cleaningUp) return false;
          loginBegun = true;
          return true;
        },
        /** A sign-in went through. What is left of an account that was deleted before it goes without a word. */
        async completeLogin() {
          const receipt = readReceipt();
          if (!receipt || !loginBegun) return;
          const outlived = { ...receipt, isOutlived: true };
          storage.setItem(receiptKey, JSON.stringify(outlived));
          if ((await api.status(receipt.receiptToken)).deleted) await cleanUp(outlived);
        },
        /** Answers whether the learner's own deletion was completed. */
        async recover(isMounted: () => boolean) {
          const receipt = readReceipt();
          if (!receipt || cleaningUp) return false;
          const { deleted } = await api.status(receipt.receiptToken);
          if (!deleted || !isMounted() || loginBegun || cleaningUp) return false;
          await cleanUp(receipt);
          return !receipt.isOutlived;
        },
      };
    },
  };
}
