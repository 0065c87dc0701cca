/*
 * Supplies the heading of the sign-in screen and the note about an invitation's reward. Both are
 * plain functions of their props, and the reward amount comes from a shared constant instead of
 * standing in the text.
 */
import Gift from "lucide-react-native/icons/gift";
import { View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { referralRewardCredits } from "@/server/session/referral-code";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { LoginFormState } from "../login-form-state";
import { useScreenStyles } from "./login-styles";

export function LoginIntro({ form }: { form: LoginFormState }) {
  const styles = useScreenStyles();
  // Setup is tested before the mode, because the form can still be in signup mode then. Modes
  // other than signup share the welcome-back text.
  const [title, subtitle] = form.setup
    ? ["认识一下你", "完善账号，下次见面更方便。"]
    : form.mode === "signup"
      ? ["开启你的学习之旅", "使用邮箱或中国大陆手机号创建账号。"]
      : ["欢迎回来", "登录后同步你的内容和学习进度。"];
  return (
    <View style={styles.intro}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <Text style={styles.subtitle}>{subtitle}</Text>
    </View>
  );
}

/** What an invitation brings; with `isVoid` that this one has brought nothing yet. */
export function ReferralNote({ isVoid = false }: { isVoid?: boolean }) {
  // The caller chooses the variant: the offer during signup, the void one during setup.
  const styles = useScreenStyles();
  const { colors } = useThemeColors();
  return (
    <View style={styles.referral}>
      <Gift size={19} color={colors.primary} aria-hidden />
      <Text style={styles.referralText}>
        {isVoid
          ? "这次邀请的积分还没有到账，邀请链接可能已失效。"
          : fillCopy(
              "接受邀请并完成验证后，你和邀请人各获得 {credits} 永久积分。邀请人可见你的昵称、注册时间和奖励记录。",
              { credits: referralRewardCredits },
            )}
      </Text>
    </View>
  );
}
