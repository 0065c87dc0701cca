import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { parseReferralCode } from "@/server/session/referral-code";
import { LoginForm } from "./components/login-form";

export function LoginScreen() {
  const { ref, accountDeleted } = useLocalSearchParams();
  const opened = parseReferralCode(ref);
  const [referralCode, setReferralCode] = useState(opened);
  // A share or a refused Google sign-in leaves none in the address, and the invitation still stands.
  if (opened && opened !== referralCode) setReferralCode(opened);
  // Another invitation starts the form over.
  return <LoginForm key={referralCode} accountDeleted={accountDeleted} referralCode={referralCode} />;
}
