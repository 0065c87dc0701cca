import { useEffect, useState } from "react";
import { type OnboardingDraft, onboardingDraftKey, onboardingDraftSchema } from "@/model/onboarding-draft";
import { readSetting } from "@/platform/settings-store";

async function readDraft(userId: string): Promise<OnboardingDraft | null> {
  try {
    const stored: unknown = JSON.parse((await readSetting(onboardingDraftKey(userId))) ?? "null");
    return onboardingDraftSchema.safeParse(stored).data ?? null;
  } catch {
    return null;
  }
}

/**
 * Answers that an earlier edition of the app kept on the device; the server keeps them now. Undefined until they have
 * been looked for, null where there are none.
 */
export function useStoredDraft(userId: string) {
  const [draft, setDraft] = useState<OnboardingDraft | null>();
  useEffect(() => {
    let current = true;
    void readDraft(userId).then((found) => {
      if (current) setDraft(found);
    });
    return () => {
      current = false;
    };
  }, [userId]);
  return draft;
}
