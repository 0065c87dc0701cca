/*
 * Offers the switch between signing in and creating an account at the foot of the form. Any mode
 * other than signup counts as signing in and leads to signup, while signup leads back to password
 * sign-in. The link is disabled while the form is busy, so the mode cannot be changed from here
 * during a request.
 */
import ArrowRight from "lucide-react-native/icons/arrow-right";
import { View } from "react-native";
import { Button } from "@/ui/button";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { LoginFormState } from "../login-form-state";
import { useScreenStyles } from "./login-styles";

/** From signing in to signing up, and back. */
export function LoginFooter({ form }: { form: LoginFormState }) {
  const styles = useScreenStyles();
  const { colors } = useThemeColors();
  const signup = form.mode === "signup";
  return (
    <View style={styles.footer}>
      <Text style={styles.question}>{signup ? "已有账号？" : "还没有账号？"}</Text>
      <Button
        variant="ghost"
        disabled={form.busy}
        onPress={() => form.changeMode(signup ? "password" : "signup")}
        style={styles.footerLink}
      >
        <Text style={styles.footerLinkText}>{signup ? "去登录" : "创建账号"}</Text>
        <ArrowRight size={15} color={colors.primary} aria-hidden />
      </Button>
    </View>
  );
}
