/*
 * Finds out whether the account already has a password and then shows the fields to change it or
 * set a first one. The query has to settle before the fields are mounted, since the answer decides
 * whether the current password is asked for. `usePasswordForm` holds the values, messages and
 * saving; the fields share that one object.
 */
import { useQuery } from "@tanstack/react-query";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { FailureLine } from "@/ui/failure-line";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { passwordModeQuery } from "./queries";
import { type PasswordField, usePasswordForm } from "./use-password-form";

/**
 * `saved` is true after a successful save and false on cancel.
 */
type PasswordFormProps = { onClose: (saved: boolean) => void };

export function PasswordForm({ onClose }: PasswordFormProps) {
  // Without a user id the query is disabled, so the loading line stays, with cancel as the way
  // out.
  const { data: mode, isError, isFetching, refetch } = useQuery(passwordModeQuery(useUserId()));
  const cancel = (
    <Button variant="ghost" onPress={() => onClose(false)}>
      <ButtonText variant="ghost">取消</ButtonText>
    </Button>
  );
  // An earlier answer may be from before the first password.
  if (isFetching || (!mode && !isError))
    return (
      <>
        <Text size="sm" tone="muted">
          正在读取密码设置...
        </Text>
        {cancel}
      </>
    );
  // An error wins over a mode from an earlier reading, so the form is not built on an old answer.
  if (isError || !mode)
    return (
      <>
        <FailureLine error text="密码设置加载失败。" onRetry={() => void refetch()} />
        {cancel}
      </>
    );
  // Any new fetch unmounts the fields and loses what was typed, which is why passwordModeQuery
  // does not refetch on focus or reconnect.
  return <PasswordFields mode={mode} onClose={onClose} />;
}

/**
 * `mode` is certain here, unlike in the parent, where it may still be undefined.
 */
function PasswordFields({ mode, onClose }: PasswordFormProps & { mode: "set" | "change" }) {
  const kit = useMobileStyles();
  const form = usePasswordForm(mode, () => onClose(true));
  const { busy, messages } = form;
  return (
    <>
      <Text accessibilityRole="header" aria-level={2} style={kit.sectionTitle}>
        {mode === "change" ? "修改密码" : "设置密码"}
      </Text>
      <Text size="sm" tone="muted">
        密码至少 8 个字符，包含大小写字母、数字、特殊字符中的至少三类。
      </Text>
      {mode === "change" && <Field form={form} field="current" label="当前密码" />}
      <Field form={form} field="next" label="新密码" />
      <Field form={form} field="confirm" label="确认新密码" />
      {messages.submit && <AlertText>{messages.submit}</AlertText>}
      <PrimaryButton disabled={busy} onPress={() => void form.save()}>
        {busy ? "保存中..." : "保存密码"}
      </PrimaryButton>
      <Button variant="ghost" disabled={busy} onPress={() => onClose(false)}>
        <ButtonText variant="ghost">取消</ButtonText>
      </Button>
    </>
  );
}

type FieldProps = { form: ReturnType<typeof usePasswordForm>; field: PasswordField; label: string };

function Field({ form, field, label }: FieldProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // The limit of 128 applies to a new password only; the current one is taken at any length.
  // Password managers are told which of the two is wanted.
  const isCurrent = field === "current";
  // Messages about a single field appear under it, while `messages.submit` stands above the save
  // button.
  const message = form.messages[field];
  return (
    <>
      <Text style={kit.cardTitle}>{label}</Text>
      <Input
        accessibilityLabel={copy(label)}
        placeholder={label}
        secureTextEntry
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete={isCurrent ? "current-password" : "new-password"}
        maxLength={isCurrent ? undefined : 128}
        editable={!form.busy}
        value={form.fields[field]}
        onChangeText={(text) => form.edit(field, text)}
      />
      {message && <AlertText>{message}</AlertText>}
    </>
  );
}
