/*
 * Draws the one button that moves the form on, whichever step it is at. Label, icon and disabled
 * state are all derived from the form, and the press goes to its submit.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import { ActivityIndicator } from "react-native";
import { Button } from "@/ui/button";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { LoginFormState } from "../login-form-state";
import { useScreenStyles } from "./login-styles";

/**
 * The order matters: during setup the mode is still "signup", so setup has to be asked before the
 * mode, or the button would ask for verification again.
 */
function labelOf({ busy, setup, mode, method }: LoginFormState) {
  if (busy) return "请稍候…";
  if (setup) return "完成注册";
  if (mode !== "signup") return "登录";
  return method === "email" ? "验证邮箱" : "验证手机号";
}

export function SubmitButton({ form }: { form: LoginFormState }) {
  const styles = useScreenStyles();
  const { colors } = useThemeColors();
  const { busy, canSubmit, submit } = form;
  return (
    <Button aria-busy={busy} disabled={!canSubmit} onPress={submit} style={styles.submit}>
      <Text style={styles.submitText}>{labelOf(form)}</Text>
      {busy ? (
        <ActivityIndicator size="small" color={colors.background} />
      ) : (
        <ArrowRight size={19} color={colors.background} aria-hidden />
      )}
    </Button>
  );
}
