/*
 * Assembles the whole sign-in screen, or a deletion notice in its place. One form state is created
 * here and passed to the child components, so intro, fields, status, submit button and footer
 * agree on mode and progress. The notice has two sources, an external store and a prop, and has to
 * be dismissed before the form appears.
 */
import { useState, useSyncExternalStore } from "react";
import { ScrollView, View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { MobileKeyboardView } from "@/ui/keyboard-view";
import { useIosWindowControlsInset } from "@/ui/window-controls";
import {
  getAccountDeletionNotice,
  setAccountDeletionNotice,
  subscribeAccountDeletionNotice,
  useDeletionReceiptRecovery,
} from "../../deletion/deletion-recovery";
import { useLoginForm } from "../login-form-state";
import { BrandRow } from "./brand-row";
import { DeletionNotice } from "./deletion-notice";
import { Glow } from "./glow";
import { LoginFields } from "./login-fields";
import { LoginFooter } from "./login-footer";
import { LoginIntro, ReferralNote } from "./login-intro";
import { useScreenStyles } from "./login-styles";
import { OtherWays } from "./other-ways";
import { SignupMethods } from "./signup-methods";
import { StatusLine } from "./status-line";
import { SubmitButton } from "./submit-button";

type LoginFormProps = {
  /** "true" after a deletion that ended on this screen. */
  accountDeleted: string | string[] | undefined;
  /**
   * Goes into the form state and also makes the reward note appear during signup.
   */
  referralCode: string | undefined;
};

export function LoginForm({ accountDeleted, referralCode }: LoginFormProps) {
  const styles = useScreenStyles();
  const marginTop = useIosWindowControlsInset();
  // The hooks stand above the early return for the notice, because React needs them to run in the
  // same order on every render.
  const form = useLoginForm({ referralCode, beginLogin: useDeletionReceiptRecovery() });
  const notice = useSyncExternalStore(subscribeAccountDeletionNotice, getAccountDeletionNotice);
  const [noticeDismissed, setNoticeDismissed] = useState(false);

  // Just the exact string "true" counts, so an array or another value does not raise the notice.
  if ((notice || accountDeleted === "true") && !noticeDismissed)
    return (
      <DeletionNotice
        onLeave={() => {
          // Both steps are needed. Clearing the store alone would leave the notice up while the
          // prop is still "true", and the local flag alone would be lost on unmounting, letting a
          // set store flag show the notice again.
          setAccountDeletionNotice(false);
          setNoticeDismissed(true);
        }}
      />
    );

  // The setup step can run while the mode is still signup, so it is excluded here to hide the
  // method choice and the invitation offer.
  const signup = form.mode === "signup" && !form.setup;
  return (
    <SafeAreaView style={styles.screen}>
      <Glow />
      <MobileKeyboardView style={styles.fill}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode="interactive"
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.column, { marginTop }]}
        >
          <BrandRow busy={form.busy} />
          <View style={styles.main}>
            <LoginIntro form={form} />
            {signup && referralCode && <ReferralNote />}
            {form.setup && form.invitationVoid && <ReferralNote isVoid />}
            {signup && <SignupMethods form={form} />}
            <View style={styles.form}>
              <LoginFields form={form} />
              <StatusLine message={form.message} />
              <SubmitButton form={form} />
            </View>
            {form.mode !== "signup" && <OtherWays form={form} />}
          </View>
          <LoginFooter form={form} />
        </ScrollView>
      </MobileKeyboardView>
    </SafeAreaView>
  );
}
