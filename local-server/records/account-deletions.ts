/** A learner's request to delete the account, known by the receipt that the device keeps. */
export type AccountDeletion = {
  requestId: string;
  receiptToken: string;
  userId: string;
  /** Where the code went. */
  address: string;
  /** Null until the code was confirmed. */
  deletedAt: string | null;
};

export const seedAccountDeletions = (): AccountDeletion[] => [];
