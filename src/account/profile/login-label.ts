/** The server gives an account that has only a phone number an address at this domain. */
export const isPhonePlaceholderEmail = (email: string) =>
  /^phone\.861[3-9]\d{9}@accounts\.brimvex\.invalid$/i.test(email);

type LoginNames = { email?: string | null; phoneNumber?: string | null };

/** What the learner signs in with. */
export const accountLoginLabel = ({ email, phoneNumber }: LoginNames) =>
  email && !isPhonePlaceholderEmail(email) ? email : (phoneNumber ?? "");
