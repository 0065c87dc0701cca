/*
 * Draws the form that links an email address or a phone number: enter the target, have a code
 * sent, enter the code, confirm. `useBindingForm` holds the fields and runs both requests; this
 * component decides what is visible and which buttons work. The code field appears once `sentTo`
 * is set.
 */
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import type { LoginMethodKind } from "./login-methods";
import { useBindingForm } from "./use-binding-form";

type BindingFormProps = {
  kind: LoginMethodKind;
  onCancel: () => void;
  /** `refreshFailed` when the method is linked, but the profile could not be read again. */
  onDone: (refreshFailed: boolean) => void;
};

/**
 * `as const` keeps the literal types that the props of Input ask for when an entry is spread into
 * it.
 */
const keyboards = {
  email: { keyboardType: "email-address", autoComplete: "email" },
  phone: { keyboardType: "phone-pad", autoComplete: "tel" },
} as const;

export function BindingForm({ kind, onCancel, onDone }: BindingFormProps) {
  const { t } = useTranslation();
  const kit = useMobileStyles();
  const form = useBindingForm(kind, onDone);
  // `sentTo` without `isSent` means that sending failed in a way that may still have delivered a
  // code; the form then lets the learner enter it.
  const { target, sentTo, isSent, code, busy, remaining } = form;
  const text = (key: string) => t(`accountBinding.${key}`);
  // The limit of 320 matches bindingInputSchema. With 30 seconds remaining the send button is
  // disabled and shows the wait; at 0 it reads "resend" only if the server confirmed the sending.
  // Editing the target clears `sentTo`, which hides the code field and disables confirm until
  // another code is sent. Texts from `t` are already translated, hence `localize` is off for them
  // and on for the literal one.
  return (
    <View style={styles.form}>
      <Text localize={false} accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
        {text(kind === "email" ? "bindEmail" : "bindPhone")}
      </Text>
      <Input
        {...keyboards[kind]}
        accessibilityLabel={text(kind)}
        placeholder={text(kind === "email" ? "emailPlaceholder" : "phonePlaceholder")}
        autoCapitalize="none"
        autoCorrect={false}
        maxLength={320}
        editable={!busy}
        value={target}
        onChangeText={form.changeTarget}
      />
      <Button variant="outline" disabled={busy || remaining > 0 || !target.trim()} onPress={form.send}>
        <ButtonText variant="outline">
          {remaining > 0
            ? t("accountBinding.wait", { seconds: remaining })
            : text(isSent ? "resend" : "send")}
        </ButtonText>
      </Button>
      {sentTo && (
        <>
          <Text role="status" localize={!isSent} size="sm" tone="muted">
            {isSent
              ? t("accountBinding.sent", { target: sentTo })
              : "验证码可能已经发出，收到后请在这里输入。"}
          </Text>
          <Input
            accessibilityLabel={text("code")}
            placeholder={text("codePlaceholder")}
            keyboardType="number-pad"
            autoComplete="one-time-code"
            editable={!busy}
            value={code}
            onChangeText={form.changeCode}
          />
        </>
      )}
      {form.error && <AlertText localize={false}>{form.error}</AlertText>}
      <PrimaryButton disabled={busy || !sentTo || code.length !== 6} onPress={form.confirm}>
        {text(busy ? "busy" : "confirm")}
      </PrimaryButton>
      <Button variant="ghost" disabled={busy} onPress={onCancel}>
        <ButtonText variant="ghost">{text("cancel")}</ButtonText>
      </Button>
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 12 } });
