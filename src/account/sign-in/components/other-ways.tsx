/*
 * Renders the alternatives under the sign-in fields: Google first, then a row of buttons picked
 * from the form's current mode and method. The component keeps no state of its own. A press calls
 * changeMode or googleLogin on the shared form, and the next render filters the row afresh.
 */
import { View } from "react-native";
import { Button, ButtonText } from "@/ui/button";
import { Text } from "@/ui/text";
import type { LoginFormState } from "../login-form-state";
import { GoogleLogo } from "./google-logo";
import { useScreenStyles } from "./login-styles";

/** The ways to sign in beside the one whose fields are shown. */
export function OtherWays({ form }: { form: LoginFormState }) {
  const styles = useScreenStyles();
  const { mode, method, busy, changeMode, googleLogin } = form;
  // In password mode both code ways pass the filter. In otp mode with method "email" the password
  // and SMS ways pass, so two half-width buttons stand in the row either way.
  const ways = [
    { label: "密码登录", shown: mode === "otp", choose: () => changeMode("password") },
    {
      label: "邮箱验证码",
      shown: mode === "password" || method === "phone",
      // The method is named here because changeMode otherwise keeps the current one, which could
      // still be "phone" after a visit to password mode.
      choose: () => changeMode("otp", "email"),
    },
    {
      label: "短信验证码",
      shown: mode === "password" || method === "email",
      choose: () => changeMode("otp", "phone"),
    },
  ];
  return (
    <View style={styles.others}>
      <View style={styles.divider}>
        <View style={styles.hairline} />
        <Text style={styles.dividerText}>或使用其他方式登录</Text>
        <View style={styles.hairline} />
      </View>
      <Button variant="outline" disabled={busy} onPress={googleLogin} style={styles.other}>
        <GoogleLogo />
        <ButtonText variant="outline" style={styles.otherText}>
          使用 Google 登录
        </ButtonText>
      </Button>
      <View style={styles.otherRow}>
        {ways
          .filter(({ shown }) => shown)
          .map(({ label, choose }) => (
            <Button
              key={label}
              variant="outline"
              disabled={busy}
              onPress={choose}
              style={[styles.other, styles.otherHalf]}
            >
              <ButtonText variant="outline" style={styles.otherText}>
                {label}
              </ButtonText>
            </Button>
          ))}
      </View>
    </View>
  );
}
