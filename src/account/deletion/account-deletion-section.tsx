/*
 * Shows an account deletion step by step within one section. `useAccountDeletion` holds the state;
 * this component picks what to show and hands the same object to both steps, so they change it for
 * each other. Closed, there is a button to begin; open without a preview, one to retry; with a
 * preview come the channels, then the preview step or, once `choices.verifying` is set, the verify
 * step.
 */
import { useTranslation } from "react-i18next";
import { fillCopy } from "@/i18n/fill-copy";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText } from "@/ui/button";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { DeletionPreviewStep } from "./deletion-preview-step";
import { DeletionVerifyStep } from "./deletion-verify-step";
import { useAccountDeletion } from "./use-account-deletion";

/** Tells what a deletion takes away, verifies who asks for it, and deletes the account. */
export function AccountDeletionSection() {
  const { t } = useTranslation();
  const deletion = useAccountDeletion();
  // A missing preview means that it is loading or that loading failed; `busy` tells the two apart
  // in the retry button. While verifying, only a failed "load" is told at the end of the section,
  // and other failures are left to the verify step.
  const { open, preview, choices, busy, failure } = deletion;
  // Keys are also computed, from a channel's kind for example, so a new kind needs its text under
  // `accountDeletion`.
  const text = (key: string) => t(`accountDeletion.${key}`);
  return (
    <>
      <Surface>
        <Text localize={false} size="sm" tone="muted">
          {text("intro")}
        </Text>
        {!open && (
          <Button variant="outline" onPress={() => void deletion.begin()}>
            <ButtonText variant="outline">{text("title")}</ButtonText>
          </Button>
        )}
      </Surface>
      {open && (
        <Surface>
          <Text localize={false} size="sm">
            {text("impact")}
          </Text>
          {preview ? (
            <>
              {preview.channels.map(({ kind, label }) => (
                <Text key={kind} size="sm">
                  {fillCopy("{label}：{value}", { label: text(kind), value: label })}
                </Text>
              ))}
              {choices.verifying ? (
                <DeletionVerifyStep deletion={deletion} channels={preview.channels} />
              ) : (
                <DeletionPreviewStep deletion={deletion} preview={preview} />
              )}
            </>
          ) : (
            <Button variant="outline" disabled={busy} onPress={() => void deletion.retry()}>
              <ButtonText variant="outline">{text(busy ? "loading" : "retry")}</ButtonText>
            </Button>
          )}
          {failure && (!choices.verifying || failure.step === "load") && (
            <AlertText localize={false}>{failure.text}</AlertText>
          )}
          <Button variant="ghost" disabled={busy} onPress={deletion.close}>
            <ButtonText variant="ghost">{text("cancel")}</ButtonText>
          </Button>
        </Surface>
      )}
    </>
  );
}
