import { useLocalSearchParams } from "expo-router";
import { parseReferralCode } from "@/server/session/referral-code";
import { LoginForm } from "./components/login-form";

export function LoginScreen() {
  const { ref, accountDeleted } = useLocalSearchParams();
  const referralCode = parseReferralCode(ref);
  // Another invitation starts the form over.
  return <LoginForm key={referralCode} accountDeleted={accountDeleted} referralCode={referralCode} />;
}
