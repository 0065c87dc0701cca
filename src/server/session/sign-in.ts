import { consumeMobileAcquisition } from "./acquisition-source";
import {
  authClient,
  forgetSessionUser,
  readStoredCookie,
  showSession,
  showSignedInUser,
} from "./auth-client";
import { type AuthReplyError, throwAuthError } from "./auth-request-error";
import { AuthStorageError } from "./coded-secure-store";
import { credentialFingerprint } from "./offline-account";
import { setFirstPassword } from "./password";
import { referralCodeHeader } from "./referral-code";
import { getVerifiedStoredSession, setAuthStatus } from "./session";

type Reply = { data: { user?: object } | null; error: AuthReplyError | null };

const storedCredential = async () => credentialFingerprint(await readStoredCookie());

/** Carries out a call that begins a session, and makes sure that the session is really kept on this device. */
async function beginSession(call: () => Promise<Reply>) {
  const earlier = await storedCredential();
  await forgetSessionUser();
  const { data, error } = await call();
  throwAuthError(error);
  // The client only logs a write that fails, and would go on with the session of before or with none.
  const credential = await storedCredential();
  if (!credential || credential === earlier) throw new AuthStorageError("write");
  if (data?.user) showSignedInUser(data.user);
}

function letIn() {
  setAuthStatus("authenticated");
  // Only who was confirmed is known at a start without a network, and the next start may be one.
  getVerifiedStoredSession().catch(() => {});
}

async function signIn(call: () => Promise<Reply>) {
  await beginSession(call);
  letIn();
}

const newAccountMs = 60_000;

/** Both times are the server's. */
async function isNewAccount() {
  const { data } = await authClient.getSession();
  if (!data) return false;
  const age = new Date(data.session.createdAt).getTime() - new Date(data.user.createdAt).getTime();
  return age < newAccountMs;
}

/**
 * Answers whether a new account is to be set up, and leaves the status alone then: the sign-in screen goes on with it.
 * Who had an account and has just proved it is signed in, with the name and the password of before.
 */
async function signUp(call: () => Promise<Reply>) {
  await beginSession(call);
  consumeMobileAcquisition();
  // Without an answer nothing may be overwritten. A name and a password can still be set later.
  if (await isNewAccount().catch(() => false)) return true;
  letIn();
  return false;
}

const referral = (code: string | undefined) => (code ? { headers: { [referralCodeHeader]: code } } : {});

export async function sendEmailOtp(email: string, locale: string) {
  const { error } = await authClient.emailOtp.sendVerificationOtp(
    { email, type: "sign-in" },
    { headers: { "x-brimvex-locale": locale } },
  );
  throwAuthError(error);
}

export const verifyEmailOtp = (email: string, otp: string) =>
  signIn(() => authClient.signIn.emailOtp({ email, otp }));

export const verifyEmailOtpForSignup = (email: string, otp: string, referralCode?: string) =>
  signUp(() => authClient.signIn.emailOtp({ email, otp }, referral(referralCode)));

export async function sendPhoneOtp(phoneNumber: string) {
  const { error } = await authClient.phoneNumber.sendOtp({ phoneNumber });
  throwAuthError(error);
}

export const verifyPhoneOtp = (phoneNumber: string, code: string) =>
  signIn(() => authClient.phoneNumber.verify({ phoneNumber, code }));

export const verifyPhoneOtpForSignup = (phoneNumber: string, code: string, referralCode?: string) =>
  signUp(() => authClient.phoneNumber.verify({ phoneNumber, code }, referral(referralCode)));

/** The identifier is a normalised e-mail address, or a phone number that begins with "+". */
export const signInWithPassword = (identifier: string, password: string) =>
  signIn(() =>
    identifier.startsWith("+")
      ? authClient.signIn.phoneNumber({ phoneNumber: identifier, password })
      : authClient.signIn.email({ email: identifier, password }),
  );

/**
 * Runs in the system's browser. A learner who closes it stays signed out, even if an unfinished sign-up left its
 * session.
 */
export async function signInWithGoogle() {
  const earlier = await storedCredential();
  const reply = await authClient.signIn.social({
    provider: "google",
    callbackURL: "/login",
    errorCallbackURL: "/login",
  });
  throwAuthError(reply.error);
  const { data, error } = await authClient.getSession();
  throwAuthError(error);
  if (!data?.user || (await storedCredential()) === earlier) return;
  showSession(data);
  letIn();
}

/** The last step of a sign-up. */
export async function completeAccountSetup({ name, password }: { name?: string; password?: string }) {
  const trimmedName = name?.trim();
  if (trimmedName) {
    const { error } = await authClient.updateUser({ name: trimmedName });
    throwAuthError(error);
  }
  if (password) await setFirstPassword(password);
  letIn();
}
