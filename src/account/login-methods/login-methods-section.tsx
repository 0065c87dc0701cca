/*
 * Lists the email address and phone number of the account and opens a form to add one. The query
 * supplies both rows; `form` names the kind being added, and while it is set the buttons of both
 * rows are locked. When the form is done it closes, and a notice tells how it went.
 */
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { Button, ButtonText } from "@/ui/button";
import { FailureLine } from "@/ui/failure-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { BindingForm } from "./binding-form";
import type { LoginMethodKind, LoginMethods } from "./login-methods";
import { useLoginMethodsQuery } from "./queries";

/** By which address and number the account is reached; a missing one can be added. */
export function LoginMethodsSection() {
  const { t } = useTranslation();
  // Data already read stays on screen when a later reading fails, because the failure line needs
  // `data` to be missing.
  const { data, isError, refetch } = useLoginMethodsQuery();
  const [form, setForm] = useState<LoginMethodKind>();
  const [notice, setNotice] = useState<string>();
  const text = (key: string) => t(`accountBinding.${key}`);
  // The notice speaks of the previous binding, so it goes before a new form opens.
  function open(kind: LoginMethodKind) {
    setNotice(undefined);
    setForm(kind);
  }
  // The key ties the form's state to its kind: a target or code typed for an email can never show
  // up in a form for a phone.
  return (
    <Surface>
      <Text localize={false} size="sm" tone="muted">
        {text("description")}
      </Text>
      {!data && !isError && <LoadingSkeleton label={text("loading")} layout="form" />}
      {!data && isError && (
        <FailureLine error text={text("unavailable")} retry={text("retry")} onRetry={() => void refetch()} />
      )}
      {data && (
        <>
          <MethodRow kind="email" methods={data} locked={form !== undefined} onBind={open} />
          <MethodRow kind="phone" methods={data} locked={form !== undefined} onBind={open} />
        </>
      )}
      {form && (
        <BindingForm
          key={form}
          kind={form}
          onCancel={() => setForm(undefined)}
          onDone={(refreshFailed) => {
            setForm(undefined);
            // Both texts follow a successful link; "refreshDelayed" only says that the session
            // could not be read again.
            setNotice(text(refreshFailed ? "refreshDelayed" : "success"));
          }}
        />
      )}
      {notice && (
        <Text role="status" localize={false} size="sm" tone="muted">
          {notice}
        </Text>
      )}
    </Surface>
  );
}

type MethodRowProps = {
  kind: LoginMethodKind;
  methods: LoginMethods;
  /**
   * True while a form of either kind is open, so it cannot be swapped halfway.
   */
  locked: boolean;
  onBind: (kind: LoginMethodKind) => void;
};

function MethodRow({ kind, methods, locked, onBind }: MethodRowProps) {
  const kit = useMobileStyles();
  const { t } = useTranslation();
  const isEmail = kind === "email";
  const value = isEmail ? methods.email : methods.phone;
  // The server decides this separately from the value, so a missing method need not be one that
  // can be added.
  const canBind = isEmail ? methods.canBindEmail : methods.canBindPhone;
  const text = (key: string) => t(`accountBinding.${key}`);
  // Three outcomes: `canBind` gives a button; a value without it gives "bound"; neither gives just
  // the "unbound" text with nothing to press.
  return (
    <View style={styles.row}>
      <View style={styles.method}>
        <Text localize={false} style={kit.cardTitle}>
          {text(kind)}
        </Text>
        <Text localize={false} size="sm" tone="muted">
          {value ?? text("unbound")}
        </Text>
      </View>
      {canBind ? (
        <Button variant="outline" size="sm" disabled={locked} onPress={() => onBind(kind)}>
          <ButtonText variant="outline">{text(isEmail ? "bindEmail" : "bindPhone")}</ButtonText>
        </Button>
      ) : (
        value && (
          <Text localize={false} size="sm" tone="muted">
            {text("bound")}
          </Text>
        )
      )}
    </View>
  );
}

/**
 * Wrapping lets the button drop below a long address on a narrow screen.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12, minHeight: 56 },
  method: { flexGrow: 1, flexShrink: 1, gap: 2 },
});
