import { useState } from "react";
import { useTranslation } from "react-i18next";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useCodeCooldown } from "../sign-in/login-cooldown";
import { normalizeLoginIdentifier } from "../sign-in/login-identifier";
import { sixDigits } from "../six-digits";
import { bindingErrorDetails, type LoginMethodKind } from "./login-methods";
import { confirmMobileBinding, sendMobileBindingOtp, useRefreshLoginMethods } from "./queries";

const nothingSent = {
  target: "",
  sentTo: undefined as string | undefined,
  /** False while no answer has told whether the code was really sent. */
  isSent: false,
  code: "",
};

/** After these a code may arrive all the same: only the answer got lost, or one has been sent just before. */
const perhapsSent: readonly string[] = ["UNKNOWN", "AUTH_DELIVERY_RATE_LIMITED"];

/** Sends a code to a new address or number and links it once the code is right. */
export function useBindingForm(kind: LoginMethodKind, onDone: (refreshFailed: boolean) => void) {
  const { t } = useTranslation();
  const locale = useInterfaceLanguage().startsWith("zh") ? ("zh-CN" as const) : ("en-US" as const);
  const refresh = useRefreshLoginMethods();
  const [{ target, sentTo, isSent, code }, setFields] = useState(nothingSent);
  const [error, setError] = useState<string>();
  const { remaining, startCooldown } = useCodeCooldown(kind);
  const steps = useOneAtATime<"send" | "confirm">();

  const run = (name: "send" | "confirm", step: (isMounted: () => boolean) => Promise<void>) =>
    void steps.run(name, async (isMounted) => {
      setError(undefined);
      await step(isMounted).catch((failure: unknown) => {
        if (!isMounted()) return;
        const { code: reason, retryAfter } = bindingErrorDetails(failure);
        const address = normalizeLoginIdentifier({ method: kind, value: target });
        if (name === "send" && address && perhapsSent.includes(reason))
          setFields((before) => (before.sentTo ? before : { ...before, sentTo: address }));
        setError(t(`accountBinding.errors.${reason}`));
        if (retryAfter > 0) startCooldown(kind, retryAfter);
      });
    });

  return {
    target,
    sentTo,
    isSent,
    code,
    busy: steps.running !== undefined,
    error,
    remaining,
    /** A code counts only for the address that it was sent to. */
    changeTarget(typed: string) {
      setFields({ ...nothingSent, target: typed });
      setError(undefined);
    },
    changeCode: (typed: string) => setFields((before) => ({ ...before, code: sixDigits(typed) })),
    send() {
      if (remaining > 0 || !target.trim()) return;
      run("send", async (isMounted) => {
        const sent = await sendMobileBindingOtp({ kind, target, locale });
        if (!isMounted()) return;
        setFields({ target, sentTo: sent.target, isSent: true, code: "" });
        startCooldown(kind, sent.retryAfter);
      });
    },
    confirm() {
      if (!sentTo || code.length !== 6) return;
      run("confirm", async (isMounted) => {
        const methods = await confirmMobileBinding({ kind, target: sentTo, code, locale });
        if (!isMounted()) return;
        // The method is linked whether or not the rest of the app knows it yet.
        const refreshFailed = await refresh(methods).then(
          () => false,
          () => true,
        );
        if (isMounted()) onDone(refreshFailed);
      });
    },
  };
}
