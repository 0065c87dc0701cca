/*
 * Renders the inputs of the sign-in form: identifier plus password, identifier plus code, or the
 * profile fields of the setup step. Values, busy state and permissions come from the shared `form`
 * object, and typing goes back through `form.edit`, so the fields hold no copies. Refs link the
 * inputs so that the return key can move on, send a code or submit, depending on what the form
 * allows.
 */
import Eye from "lucide-react-native/icons/eye";
import EyeOff from "lucide-react-native/icons/eye-off";
import KeyRound from "lucide-react-native/icons/key-round";
import Mail from "lucide-react-native/icons/mail";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import UserRound from "lucide-react-native/icons/user-round";
import { type ComponentRef, type RefObject, useEffect, useRef } from "react";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Button } from "@/ui/button";
import { IconButton } from "@/ui/icon-button";
import type { Input } from "@/ui/input";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { sixDigits } from "../../six-digits";
import type { LoginFormState } from "../login-form-state";
import { formatAuthDeliveryRetryAfter } from "../login-wait";
import { LoginField } from "./login-field";
import { useScreenStyles } from "./login-styles";

type FormProps = { form: LoginFormState };
type FieldRef = RefObject<ComponentRef<typeof Input> | null>;

/** The fields of the form's present state. */
export function LoginFields({ form }: FormProps) {
  // Shared by the password and the code field, of which one is mounted at a time, so the
  // identifier field can move focus on without knowing which it is.
  const secondField = useRef<ComponentRef<typeof Input>>(null);
  if (form.setup) return <SetupFields form={form} />;
  return (
    <>
      <IdentifierField form={form} next={secondField} />
      {form.mode === "password" ? (
        <PasswordField form={form} field={secondField} />
      ) : (
        <CodeField form={form} field={secondField} />
      )}
    </>
  );
}

/**
 * Keyed by the kind worked out in `IdentifierField`. The password entry sets no `keyboardType`,
 * because it accepts a phone number or an email address and needs the general keyboard.
 */
const identifierFields = {
  password: { label: "手机号或邮箱", placeholder: "手机号或邮箱", autoComplete: "username" },
  email: {
    label: "邮箱",
    placeholder: "输入你的邮箱",
    autoComplete: "email",
    keyboardType: "email-address",
  },
  phone: { label: "手机号", placeholder: "输入手机号码", autoComplete: "tel", keyboardType: "phone-pad" },
} as const;

function IdentifierField({ form, next }: FormProps & { next: FieldRef }) {
  const copy = useZavCopy();
  const kind = form.mode === "password" ? "password" : form.method;
  // The label is split off to be translated for screen readers. The remaining entries are spread
  // onto the input as props.
  const { label, ...hints } = identifierFields[kind];
  // The return key takes the furthest step that is possible. A complete form is submitted;
  // otherwise, outside password mode, a code is requested if that is allowed; failing both, focus
  // moves to the second field. With an email typed and no code yet, for example, it sends the code
  // when `canSend` is true. Submission must be tested first, or a finished form could ask for
  // another code.
  const goOn = () => {
    if (form.canSubmit) return form.submit();
    if (form.mode !== "password" && form.canSend) return form.sendOtp();
    next.current?.focus();
  };
  return (
    <LoginField
      // Phones keep the keyboard of the earlier kind in a field that lives on.
      key={kind}
      Icon={kind === "phone" ? undefined : kind === "email" ? Mail : UserRound}
      prefix={kind === "phone" ? "+86" : undefined}
      accessibilityLabel={copy(label)}
      {...hints}
      autoCapitalize="none"
      disableFullscreenUI
      returnKeyType="next"
      value={form.fields.identifier}
      onChangeText={(identifier) => form.edit({ identifier })}
      onSubmitEditing={goOn}
      readOnly={form.busy}
    />
  );
}

/**
 * Serves both password sign-in and the setup step. With `next` the return key moves to the
 * repetition; without it the key submits, which in setup is the case while the optional password
 * is empty.
 */
function PasswordField({ form, field, next }: FormProps & { field: FieldRef; next?: FieldRef }) {
  const copy = useZavCopy();
  const { colors } = useThemeColors();
  const { setup, passwordVisible, setPasswordVisible } = form;
  return (
    <LoginField
      ref={field}
      Icon={KeyRound}
      accessibilityLabel={copy("密码")}
      placeholder={setup ? "设置密码（可选）" : "输入密码"}
      autoCapitalize="none"
      autoComplete={setup ? "new-password" : "current-password"}
      // With any other an iPhone turns ' into ’ while the password is visible.
      keyboardType="ascii-capable"
      secureTextEntry={!passwordVisible}
      returnKeyType={next ? "next" : "go"}
      value={form.fields.password}
      // Without a password its repetition is not shown, and must not stand in the way.
      onChangeText={(password) => form.edit(password ? { password } : { password, confirmation: "" })}
      onSubmitEditing={next ? () => next.current?.focus() : form.submit}
      readOnly={form.busy}
    >
      <IconButton
        variant="plain"
        Icon={passwordVisible ? EyeOff : Eye}
        label={passwordVisible ? "隐藏密码" : "显示密码"}
        color={colors.mutedForeground}
        onPress={() => setPasswordVisible(!passwordVisible)}
      />
    </LoginField>
  );
}

function SetupFields({ form }: FormProps) {
  const styles = useScreenStyles();
  const { fields, edit, busy, submit, passwordVisible } = form;
  const password = useRef<ComponentRef<typeof Input>>(null);
  // Null while the password is empty, since the repetition is then not mounted. For that reason
  // `PasswordField` gets this ref as `next` only once something has been typed. Both inputs follow
  // the same `passwordVisible`, so the one eye button reveals or hides them together.
  const repetition = useRef<ComponentRef<typeof Input>>(null);
  return (
    <>
      <Text style={styles.nameLabel}>怎么称呼你</Text>
      <LoginField
        placeholder="显示名称（可选）"
        autoFocus
        autoCapitalize="words"
        autoComplete="nickname"
        maxLength={80}
        returnKeyType="next"
        value={fields.displayName}
        onChangeText={(displayName) => edit({ displayName })}
        onSubmitEditing={() => password.current?.focus()}
        readOnly={busy}
      />
      <PasswordField form={form} field={password} next={fields.password ? repetition : undefined} />
      {fields.password !== "" && (
        <LoginField
          ref={repetition}
          placeholder="再次输入密码"
          autoCapitalize="none"
          autoComplete="new-password"
          keyboardType="ascii-capable"
          secureTextEntry={!passwordVisible}
          returnKeyType="go"
          value={fields.confirmation}
          onChangeText={(confirmation) => edit({ confirmation })}
          onSubmitEditing={submit}
          readOnly={busy}
        />
      )}
    </>
  );
}

function CodeField({ form, field }: FormProps & { field: FieldRef }) {
  const copy = useZavCopy();
  const { codesSent } = form;
  // Moves focus to the code input when the count of sent codes changes, including after a resend.
  // The count is used rather than a flag because a second sending must trigger the effect again.
  // At 0 nothing happens, so merely showing the field does not take focus from the identifier.
  useEffect(() => {
    if (codesSent > 0) field.current?.focus();
  }, [codesSent, field]);
  return (
    <LoginField
      ref={field}
      Icon={ShieldCheck}
      accessibilityLabel={copy("验证码")}
      placeholder="6 位验证码"
      keyboardType="number-pad"
      autoComplete="one-time-code"
      value={form.fields.code}
      onChangeText={(text) => form.edit({ code: sixDigits(text) })}
      onSubmitEditing={form.submit}
      readOnly={form.busy}
    >
      <SendCodeButton form={form} />
    </LoginField>
  );
}

function SendCodeButton({ form }: FormProps) {
  const styles = useScreenStyles();
  const language = useInterfaceLanguage();
  const { remaining, canSend, sendOtp } = form;
  // During the wait the label shows the remaining time; at 0 it offers a code again. Whether the
  // button can be pressed depends on `canSend`, not on this label.
  const label =
    remaining > 0
      ? fillCopy("{wait}后重发", { wait: formatAuthDeliveryRetryAfter(remaining, language) })
      : "获取验证码";
  return (
    <Button disabled={!canSend} onPress={sendOtp} style={styles.send}>
      <Text style={styles.sendText}>{label}</Text>
    </Button>
  );
}
