/** A code that proves an address or number for one purpose, and for no other. */
export type VerificationCode = {
  purpose: "link" | "deletion";
  userId: string;
  address: string;
  code: string;
  sentAt: number;
  wrongTries: number;
};

export const seedVerificationCodes = (): VerificationCode[] => [];
