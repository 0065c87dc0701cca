/*
 * Takes the invitation and the deletion mark from the route and passes them to the form; an
 * unreadable invitation becomes undefined.
 */
import { useLocalSearchParams } from "expo-router";
import { LoginForm } from "./components/login-form";
import { parseReferralCode } from "./referral-code";

export function LoginScreen() {
  const { ref, accountDeleted } = useLocalSearchParams();
  const referralCode = parseReferralCode(ref);
  // Another invitation starts the form over.
  return <LoginForm key={referralCode} accountDeleted={accountDeleted} referralCode={referralCode} />;
}
