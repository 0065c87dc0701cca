import { onboardingDraftKey, onboardingDraftSchema } from "@/model/onboarding-draft";
import { storedValue } from "@/platform/stored-value";

/** Answers that an earlier edition of the app kept on the device; the server keeps them now. */
export const storedDraft = (userId: string) =>
  storedValue({
    key: onboardingDraftKey(userId),
    name: "onboarding answers",
    parse: (text) => onboardingDraftSchema.parse(JSON.parse(text)),
  });
