/*
 * Holds the whole state of the sign-in form and runs its steps. Typed text is normalized into an
 * identifier on each render, and that decides what may be sent or submitted. Sending a code,
 * verifying it, signing in and finishing an account all go through run, which turns a rejection
 * into the message on screen. A sign-up takes two submits: a verified code switches setup on, then
 * finishSignup stores name and password.
 */
import { useState } from "react";
import { useI18n } from "@/i18n/i18n-provider";
import { readCreditWallet } from "@/server/credits/queries";
import {
  completeAccountSetup,
  sendEmailOtp,
  sendPhoneOtp,
  signInWithGoogle,
  signInWithPassword,
  verifyEmailOtp,
  verifyEmailOtpForSignup,
  verifyPhoneOtp,
  verifyPhoneOtpForSignup,
} from "@/server/session/sign-in";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useCodeCooldown } from "./login-cooldown";
import {
  AUTH_DELIVERY_COOLDOWN_SECONDS,
  getAuthDeliveryRetryAfter,
  isExpiredCode,
  loginErrorMessage,
  verificationErrorMessage,
} from "./login-errors";
import {
  type LoginMethod,
  loginIdentifierError,
  normalizeLoginIdentifier,
  normalizePasswordIdentifier,
} from "./login-identifier";
import { passwordValidationError } from "./login-password-rule";

/**
 * "otp" and "signup" share the sending and typing of a code. They part in verifyOtp, where a
 * sign-up goes on to the setup step.
 */
export type LoginMode = "password" | "otp" | "signup";

/** `count` tells a message from an equal one before it, which has to be read aloud again. */
export type LoginMessage = { text: string; isError: boolean; count: number };

const nothingTyped = { identifier: "", code: "", password: "", confirmation: "", displayName: "" };

type LoginFormOptions = {
  referralCode: string | undefined;
  /** Says whether a sign-in may begin now. */
  beginLogin: () => boolean;
};

/** What the sign-in form holds and does. A sign-in that succeeds changes the session's status, which leaves the screen. */
export function useLoginForm({ referralCode, beginLogin }: LoginFormOptions) {
  const { language } = useI18n();
  // The initial value is read at the first render only, so a later referralCode does not change
  // the mode. LoginScreen therefore gives the form a new key for another invitation.
  const [mode, setMode] = useState<LoginMode>(referralCode ? "signup" : "password");
  const [method, setMethod] = useState<LoginMethod>("email");
  const [fields, setFields] = useState(nothingTyped);
  const [passwordVisible, setPasswordVisible] = useState(false);
  const [setup, setSetup] = useState(false);
  const [invitationVoid, setInvitationVoid] = useState(false);
  // The steps share the one key "step", so busy covers whichever of them is running.
  const { running, run: runOne } = useOneAtATime<"step">();
  const [message, setMessage] = useState<LoginMessage>();
  const [codesSent, setCodesSent] = useState(0);

  const busy = running !== undefined;
  const { code, password, confirmation, displayName } = fields;
  // Chinese and Japanese keyboards write wide characters, and 。 for a dot, which NFKC leaves as it is.
  const address = fields.identifier.normalize("NFKC").replaceAll("。", ".");
  const identifier =
    mode === "password"
      ? normalizePasswordIdentifier(address)
      : normalizeLoginIdentifier({ method, value: address });
  const { remaining, startCooldown } = useCodeCooldown(identifier);
  const canSend = identifier !== undefined && !busy && remaining === 0;
  const complete = identifier !== undefined && (mode === "password" ? password !== "" : code.length === 6);
  // The setup step needs no complete fields here, because finishSignup judges the passwords and a
  // password may be left out.
  const canSubmit = !busy && (setup || complete);

  // Merges into the latest fields, so an edit made after an await does not bring back older text.
  const edit = (change: Partial<typeof nothingTyped>) => setFields((earlier) => ({ ...earlier, ...change }));
  const show = (text: string, isError = false) =>
    setMessage((earlier) => ({ text, isError, count: (earlier?.count ?? 0) + 1 }));

  // The explain function runs before the message is shown, so callers also use it to react to the
  // error, by starting a wait or clearing the code.
  const run = (work: () => Promise<void>, explain: (error: unknown) => string) =>
    runOne("step", () => work().catch((error) => show(explain(error), true)));

  // Leaves nothing of the earlier way behind except the display name. It does nothing while busy,
  // so a running step keeps the mode it began with.
  function changeMode(next: LoginMode, nextMethod = method) {
    if (busy) return;
    setMode(next);
    setMethod(nextMethod);
    setFields({ ...nothingTyped, displayName });
    setSetup(false);
    setPasswordVisible(false);
    setMessage(undefined);
  }

  // Address and code belong to the other method, so they are cleared, while name and passwords
  // stay.
  function chooseSignupMethod(next: LoginMethod) {
    setMethod(next);
    edit({ identifier: "", code: "" });
    setMessage(undefined);
  }

  async function sendOtp() {
    if (remaining > 0) return;
    if (!identifier) return show(loginIdentifierError(method), true);
    await run(
      async () => {
        if (method === "email") await sendEmailOtp(identifier, language === "zh-CN" ? "zh-CN" : "en-US");
        else await sendPhoneOtp(identifier);
        // Reached only when the sending succeeded. The identifier is the one captured at the
        // press, so the wait falls on the address that got the code even if the field has changed
        // since.
        startCooldown(identifier, AUTH_DELIVERY_COOLDOWN_SECONDS);
        edit({ code: "" });
        show("验证码已发送");
        setCodesSent((count) => count + 1);
      },
      (error) => {
        // Undefined unless the refusal was for haste, so after another failure the learner may try
        // again at once.
        const wait = getAuthDeliveryRetryAfter(error);
        if (wait) startCooldown(identifier, wait);
        return loginErrorMessage(error, "otp");
      },
    );
  }

  /** The server takes an invitation that it does not know without a word, and grants nothing for it. */
  const checkInvitation = () =>
    readCreditWallet().then(
      ({ permanent }) => setInvitationVoid(permanent === 0),
      () => {},
    );

  async function verifyOtp() {
    if (!identifier) return show(loginIdentifierError(method), true);
    if (!beginLogin()) return;
    await run(
      async () => {
        if (mode === "signup") {
          const verify = method === "email" ? verifyEmailOtpForSignup : verifyPhoneOtpForSignup;
          // A falsy answer ends the step without a message and without opening setup.
          if (!(await verify(identifier, code, referralCode))) return;
          setSetup(true);
          show("验证成功，请完成账号设置。");
          // Not awaited, so the setup step does not stay busy for it. A failed wallet read is
          // swallowed and leaves invitationVoid as it was.
          if (referralCode) void checkInvitation();
        } else await (method === "email" ? verifyEmailOtp : verifyPhoneOtp)(identifier, code);
      },
      (error) => {
        // An expired code cannot be used again and is cleared. After another refusal the digits
        // stay for correction.
        if (isExpiredCode(error)) edit({ code: "" });
        return verificationErrorMessage(error);
      },
    );
  }

  async function passwordLogin() {
    // beginLogin comes last, so it is not asked while a field is missing.
    if (!identifier || !password || !beginLogin()) return;
    setMessage(undefined);
    await run(
      () => signInWithPassword(identifier, password),
      (error) => loginErrorMessage(error, "password"),
    );
  }

  async function googleLogin() {
    if (!beginLogin()) return;
    setMessage(undefined);
    await run(signInWithGoogle, () => "Google 登录失败，请重试。");
  }

  async function finishSignup() {
    if (!beginLogin()) return;
    // An empty password skips the rule and is sent as undefined below. The comparison after it
    // still refuses a confirmation typed without a password.
    const refusal = password && passwordValidationError(password);
    if (refusal) return show(refusal, true);
    if (password !== confirmation) return show("两次输入的密码不一致。", true);
    await run(
      () => completeAccountSetup({ name: displayName, password: password || undefined }),
      () => "账号设置失败，请稍后重试。",
    );
  }

  async function submit() {
    if (!canSubmit) return;
    await (setup ? finishSignup : mode === "password" ? passwordLogin : verifyOtp)();
  }

  return {
    mode,
    method,
    setup,
    invitationVoid,
    fields,
    edit,
    passwordVisible,
    setPasswordVisible,
    busy,
    message,
    remaining,
    codesSent,
    canSend,
    canSubmit,
    changeMode,
    chooseSignupMethod,
    sendOtp,
    googleLogin,
    submit,
  };
}

export type LoginFormState = ReturnType<typeof useLoginForm>;
