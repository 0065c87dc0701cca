import { hashPassword } from "better-auth/crypto";

export const seededPassword = "brimvex-learner";
/** Sign-in wants an e-mail address for everybody: accounts made with a phone number get one below this domain. */
export const placeholderDomain = "accounts.brimvex.invalid";
export const placeholderEmail = (phoneNumber: string) => `phone.${phoneNumber.slice(1)}@${placeholderDomain}`;

export type User = {
  id: string;
  name: string;
  email: string;
  emailVerified: boolean;
  phoneNumber: string | null;
  phoneNumberVerified: boolean;
  image: string | null;
  isAnonymous: boolean;
  registrationClient: string | null;
  acquisitionSource: string | null;
  referredBy: string | null;
  createdAt: Date;
  updatedAt: Date;
};

type Row = { id: string } & Record<string, unknown>;
/** The tables that the sign-in library keeps; it finds them by these names. */
export type SignInTables = { user: User[]; session: Row[]; account: Row[]; verification: Row[] };

type Seed = { id: string; name: string; email?: string; phoneNumber?: string; isAnonymous?: boolean };

/** All with the same password. The first has something of everything. */
export const seededAccounts: Seed[] = [
  { id: "usr_learner", name: "林晓", email: "learner@example.com", phoneNumber: "+8613800138000" },
  // Has linked every outside service.
  { id: "usr_second", name: "Jonas Weber", email: "second@example.com" },
  // Has answered none of the first questions, and put them off.
  { id: "usr_new", name: "", email: "new@example.com" },
  { id: "usr_deferred", name: "Aiko", email: "deferred@example.com" },
  { id: "usr_phone", name: "周航", phoneNumber: "+8613800138001" },
  { id: "usr_guest", name: "Guest", email: "guest@example.com", isAnonymous: true },
  // Have no credits left, and less than none.
  { id: "usr_spent", name: "Priya", email: "spent@example.com" },
  { id: "usr_debt", name: "Marek", email: "debt@example.com" },
];

let hashedPassword: Promise<string> | undefined;

export async function seedAccounts(now: number): Promise<SignInTables> {
  hashedPassword ??= hashPassword(seededPassword);
  const password = await hashedPassword;
  const createdAt = new Date(now - 90 * 86_400_000);
  const dates = { createdAt, updatedAt: createdAt };
  return {
    user: seededAccounts.map(({ id, name, email, phoneNumber, isAnonymous }) => ({
      id,
      name,
      email: email ?? placeholderEmail(phoneNumber ?? ""),
      emailVerified: email !== undefined,
      phoneNumber: phoneNumber ?? null,
      phoneNumberVerified: phoneNumber !== undefined,
      image: null,
      isAnonymous: isAnonymous ?? false,
      registrationClient: "android",
      acquisitionSource: null,
      referredBy: null,
      ...dates,
    })),
    session: [],
    account: seededAccounts.map(({ id }) => ({
      id: `acc_${id.slice(4)}`,
      accountId: id,
      providerId: "credential",
      userId: id,
      password,
      ...dates,
    })),
    verification: [],
  };
}
