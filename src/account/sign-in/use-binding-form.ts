/*
 * Drives the linking of another sign-in method: type a target, send a code, confirm it. Both
 * requests go through run, which admits one at a time and turns a failure into a translated error.
 * Each change after an await first asks whether the component is still mounted.
 */
import { useEffect, useRef, useState } from "react";
import { useTranslation } from "react-i18next";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useCodeCooldown } from "@/server/session/login-cooldown";
import { useUserId } from "@/server/session/use-user-id";
import { sixDigits } from "../six-digits";
import { bindingErrorDetails, type LoginMethodKind } from "./login-methods";
import { confirmMobileBinding, sendMobileBindingOtp, useRefreshLoginMethods } from "./queries";

const nothingSent = { target: "", sentTo: undefined as string | undefined, code: "" };

/** Sends a code to a new address or number and links it once the code is right. */
export function useBindingForm(kind: LoginMethodKind, onDone: (refreshFailed: boolean) => void) {
  const { t } = useTranslation();
  const locale = useInterfaceLanguage().startsWith("zh") ? ("zh-CN" as const) : ("en-US" as const);
  const refresh = useRefreshLoginMethods(useUserId());
  const [{ target, sentTo, code }, setFields] = useState(nothingSent);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  // The wait is kept per kind, not per address, so typing another target does not end it.
  const { remaining, startCooldown } = useCodeCooldown(kind);
  // A ref changes at once, so a second press before the next render is stopped too, which the busy
  // state could not do.
  const running = useRef(false);
  const mounted = useRef(false);
  useEffect(() => {
    // Set in the effect rather than as the initial value, so that it is true again when React runs
    // the effect anew after a cleanup.
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, []);

  async function run(step: () => Promise<void>) {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    setError(undefined);
    await step().catch((failure: unknown) => {
      if (!mounted.current) return;
      const { code: reason, retryAfter } = bindingErrorDetails(failure);
      setError(t(`accountBinding.errors.${reason}`));
      if (retryAfter > 0) startCooldown(kind, retryAfter);
    });
    running.current = false;
    if (mounted.current) setBusy(false);
  }

  return {
    target,
    sentTo,
    code,
    busy,
    error,
    remaining,
    /** A code counts only for the address that it was sent to. */
    changeTarget(typed: string) {
      // Dropping sentTo along with the code makes confirm do nothing until a code has gone to the
      // new target.
      setFields({ ...nothingSent, target: typed });
      setError(undefined);
    },
    changeCode: (typed: string) => setFields({ target, sentTo, code: sixDigits(typed) }),
    send() {
      if (remaining > 0 || !target.trim()) return;
      void run(async () => {
        const sent = await sendMobileBindingOtp({ kind, target, locale });
        if (!mounted.current) return;
        // Keeps the target that the server names, and confirm sends that one back instead of the
        // typed text.
        setFields({ target, sentTo: sent.target, code: "" });
        startCooldown(kind, sent.retryAfter);
      });
    },
    confirm() {
      if (!sentTo || code.length !== 6) return;
      void run(async () => {
        const methods = await confirmMobileBinding({ kind, target: sentTo, code, locale });
        if (!mounted.current) return;
        // The method is linked whether or not the rest of the app knows it yet.
        const refreshFailed = await refresh(methods).then(
          () => false,
          () => true,
        );
        // Asked again because the refresh was awaited as well. A failed refresh still counts as
        // done and is passed on as true.
        if (mounted.current) onDone(refreshFailed);
      });
    },
  };
}
