/*
 * Holds the state of an account deletion and runs its steps: load a preview, send a code, confirm,
 * then leave for the login screen. The steps go through `run`, which clears the old failure, turns
 * an error into a translated text and starts the cooldown when the server asks for a wait. After
 * each await the code asks `isMounted` before it touches state.
 */
import { useRouter } from "expo-router";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { deletionErrorCode, deletionRetryAfter } from "@/i18n/account-deletion-error";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useUserId } from "@/server/session/use-user-id";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { useCodeCooldown } from "../sign-in/login-cooldown";
import { deletionApi } from "./deletion-api";
import type { DeletionChallenge, DeletionChannel, DeletionPreview } from "./deletion-records";
import { accountDeletion, afterDeletion } from "./deletion-recovery";

/** After these the learner has to look again at what they give up. */
const changedMeanwhile = [
  "ENTITLEMENTS_CHANGED",
  "CHANNEL_CHANGED",
  "ACTIVE_TASKS",
  "ORGANIZATION_TRANSFER",
  "PADDLE_BILLING",
];

type Choices = {
  verifying: boolean;
  channel: DeletionChannel;
  challenge?: DeletionChallenge;
  code: string;
  waiveEntitlements: boolean;
  acknowledged: boolean;
};

/**
 * Both the first state and what each successful load resets to; having no challenge, it makes
 * earlier codes void.
 */
const nothingChosen: Choices = {
  verifying: false,
  channel: "phone",
  code: "",
  waiveEntitlements: false,
  acknowledged: false,
};

type Step = "load" | "send" | "confirm";

/** The steps of a deletion, one at a time. */
export function useAccountDeletion() {
  const router = useRouter();
  const { t } = useTranslation();
  const userId = useUserId();
  // The codes go out in one of two languages: "zh-TW" becomes "zh-CN", "fr" becomes "en-US".
  const locale = useInterfaceLanguage().startsWith("zh") ? "zh-CN" : "en-US";
  const [open, setOpen] = useState(false);
  const [preview, setPreview] = useState<DeletionPreview>();
  const [choices, setChoices] = useState(nothingChosen);
  const [failure, setFailure] = useState<{ step: Step; text: string }>();
  const { remaining, startCooldown } = useCodeCooldown("deletion");
  const { running, run: runStep, isMounted } = useOneAtATime<Step>();

  // Merges into the latest state, so two changes in a row do not undo each other.
  const change = (changed: Partial<Choices>) => setChoices((earlier) => ({ ...earlier, ...changed }));

  // The error is caught here, so the promise of a failed task resolves and callers may ignore it.
  const run = (step: Step, task: () => Promise<unknown>) =>
    runStep(step, () => {
      setFailure(undefined);
      return task().catch((error: unknown) => {
        if (!isMounted()) return;
        setFailure({ step, text: t(`accountDeletion.errors.${deletionErrorCode(error)}`) });
        // A refusal of any step can start the wait, not just one of sending.
        const wait = deletionRetryAfter(error);
        if (wait > 0) startCooldown("deletion", wait);
      });
    });

  async function load() {
    const next = await deletionApi.preview();
    if (!isMounted()) return;
    setPreview(next);
    // Preselects the first channel on offer; an empty list falls back to "phone".
    setChoices({ ...nothingChosen, channel: next.channels[0]?.kind ?? "phone" });
  }

  async function finish(id: string) {
    if (await accountDeletion.finish(id, isMounted)) router.replace(afterDeletion);
  }

  async function sendCode() {
    const challenge = await deletionApi.send({ channel: choices.channel, locale });
    if (!isMounted()) return;
    // Digits typed for the previous challenge would not fit the new one.
    change({ challenge, code: "" });
    startCooldown("deletion", challenge.retryAfter);
  }

  async function deleteAccount(id: string, challenge: DeletionChallenge, revision: string) {
    const { code, waiveEntitlements } = choices;
    try {
      await accountDeletion.confirm({
        ...challenge,
        userId: id,
        code,
        revision,
        acknowledgeDeletion: true,
        waiveEntitlements,
      });
    } catch (error) {
      // Loading puts the learner back before the verify step, with a new revision and with nothing
      // waived or acknowledged.
      if (isMounted() && changedMeanwhile.includes(deletionErrorCode(error))) await load();
      // Thrown again so that `run` still shows why the confirmation failed.
      throw error;
    }
    // Outside the try, so an error in finishing does not load the preview of an account that is
    // already deleted.
    await finish(id);
  }

  return {
    open,
    preview,
    choices,
    change,
    busy: running !== undefined,
    failure,
    remaining,
    // Keeps the preview and choices; the next successful load replaces them.
    close: () => setOpen(false),
    retry: () => run("load", load),
    begin() {
      setOpen(true);
      return run("load", async () => {
        // A deletion may have gone through without this screen learning of it; then it is finished
        // instead of offered again.
        if (userId && (await accountDeletion.wasDeleted(userId))) await finish(userId);
        else if (isMounted()) await load();
      });
    },
    send: () => (remaining > 0 ? undefined : run("send", sendCode)),
    confirm() {
      const { challenge, acknowledged } = choices;
      // The revision ties the confirmation to the preview that the learner saw.
      if (userId && preview && challenge && acknowledged)
        void run("confirm", () => deleteAccount(userId, challenge, preview.revision));
    },
  };
}

export type AccountDeletionState = ReturnType<typeof useAccountDeletion>;
