/*
 * Draws the last step of a deletion: pick a channel, have a code sent, type it, tick the
 * acknowledgement, confirm. It holds no state; choices, cooldown and failure come from the
 * `deletion` object, and each edit goes back through its `change`. The order is kept by the
 * buttons: without a challenge from a sent code, confirm stays disabled.
 */
import { useTranslation } from "react-i18next";
import { StyleSheet } from "react-native";
import { AlertText } from "@/ui/alert-text";
import { Button, ButtonText } from "@/ui/button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Radio, RadioGroup } from "@/ui/radio";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { sixDigits } from "../six-digits";
import type { DeletionPreview } from "./deletion-records";
import { TickRow } from "./tick-row";
import type { AccountDeletionState } from "./use-account-deletion";

type DeletionVerifyStepProps = {
  /**
   * Passed in because a second call of useAccountDeletion here would hold choices of its own.
   */
  deletion: AccountDeletionState;
  channels: DeletionPreview["channels"];
};

/** A code proves who asks; then the account goes. */
export function DeletionVerifyStep({ deletion, channels }: DeletionVerifyStepProps) {
  const { t } = useTranslation();
  const kit = useMobileStyles();
  const { colors, danger } = useThemeColors();
  const { choices, change, busy, remaining, failure } = deletion;
  // `challenge` is undefined until a code was sent for the current channel.
  const { channel, challenge, code, acknowledged } = choices;
  // Channel kinds serve as keys too: "phone" is looked up as accountDeletion.phone.
  const text = (key: string) => t(`accountDeletion.${key}`);
  // The radio group hands over a plain string; finding it among the channels gives a typed kind,
  // and a value that matches none changes nothing.
  function choose(value: string) {
    const chosen = channels.find(({ kind }) => kind === value);
    // A code counts only for the address that it was sent to.
    if (chosen) change({ channel: chosen.kind, challenge: undefined, code: "" });
  }
  // With a challenge and the tick set, "12345" still leaves confirm disabled, since its length is
  // 5 and not 6. Picking another channel drops the challenge and the code but keeps the tick, so a
  // new code has to be sent first. Going back only turns `verifying` off, so the challenge and the
  // typed code survive.
  return (
    <>
      <Text localize={false} style={kit.cardTitle}>
        {text("channel")}
      </Text>
      <RadioGroup
        accessibilityLabel={text("channel")}
        value={channel}
        isDisabled={busy}
        onChange={choose}
        style={styles.channels}
      >
        {channels.map(({ kind, label }) => (
          <Radio
            key={kind}
            value={kind}
            style={[styles.channel, { borderColor: kind === channel ? colors.foreground : colors.border }]}
          >
            <Text localize={false} size="sm">{`${text(kind)} ${label}`}</Text>
          </Radio>
        ))}
      </RadioGroup>
      <Button variant="outline" disabled={busy || remaining > 0} onPress={() => void deletion.send()}>
        <ButtonText variant="outline">
          {remaining > 0 ? t("accountDeletion.wait", { seconds: remaining }) : text("send")}
        </ButtonText>
      </Button>
      {/* Beside what was pressed: the end of the section is out of sight on a small phone. */}
      {failure?.step === "send" && <AlertText localize={false}>{failure.text}</AlertText>}
      {challenge && (
        <Text role="status" localize={false} size="sm" tone="muted">
          {text("sent")}
        </Text>
      )}
      <Text localize={false} style={kit.cardTitle}>
        {text("code")}
      </Text>
      <Input
        accessibilityLabel={text("code")}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        editable={!busy}
        value={code}
        onChangeText={(typed) => change({ code: sixDigits(typed) })}
      />
      <TickRow
        label={text("acknowledge")}
        checked={acknowledged}
        disabled={busy}
        onChange={(next) => change({ acknowledged: next })}
      />
      {failure?.step === "confirm" && <AlertText localize={false}>{failure.text}</AlertText>}
      <Button
        disabled={busy || !challenge || code.length !== 6 || !acknowledged}
        onPress={deletion.confirm}
        style={{ backgroundColor: danger }}
      >
        <ButtonText style={{ color: colors.background }}>{text(busy ? "busy" : "confirm")}</ButtonText>
      </Button>
      <Button variant="outline" disabled={busy} onPress={() => change({ verifying: false })}>
        <ButtonText variant="outline">{text("back")}</ButtonText>
      </Button>
    </>
  );
}

/**
 * The border is 1 wide whether or not a channel is chosen, so choosing changes its colour and
 * moves nothing.
 */
const styles = StyleSheet.create({
  channels: { gap: 8 },
  channel: { minHeight: 44, justifyContent: "center", padding: 12, borderWidth: 1, borderRadius: 12 },
});
