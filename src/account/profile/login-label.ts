/** The local server gives an account that has only a phone number an address at this domain. */
export const isPhonePlaceholderEmail = (email: string) =>
  /^phone\.861[3-9]\d{9}@accounts\.brimvex\.invalid$/i.test(email);

type LoginNames = { email?: string | null; phoneNumber?: string | null };

/** What the learner signs in with. */
export function accountLoginLabel({ email, phoneNumber }: LoginNames) {
  const number = phoneNumber ?? "";
  // An address made of the account's own number is a stand-in at any domain: each server has one of its own.
  const standIn = `phone.${number.replace("+", "")}@`;
  return email && !isPhonePlaceholderEmail(email) && !email.toLowerCase().startsWith(standIn)
    ? email
    : number;
}
