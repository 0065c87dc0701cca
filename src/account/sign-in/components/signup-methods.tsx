/*
 * Lets a learner pick whether a sign-up is verified by e-mail or by phone. The tabs are
 * controlled: the chosen value lives in the form, a press goes to chooseSignupMethod, and the new
 * form.method comes back to colour the tab.
 */
import Mail from "lucide-react-native/icons/mail";
import Smartphone from "lucide-react-native/icons/smartphone";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Tabs, TabsList, TabsTrigger } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { LoginFormState } from "../login-form-state";
import type { LoginMethod } from "../login-identifier";
import { useScreenStyles } from "./login-styles";

/**
 * Each method has to be a LoginMethod. The cast in onValueChange would hide an entry that is not.
 */
const methods = [
  { method: "email", label: "邮箱注册", Icon: Mail },
  { method: "phone", label: "手机注册", Icon: Smartphone },
] as const;

/** Where the code of a sign-up goes. */
export function SignupMethods({ form }: { form: LoginFormState }) {
  const styles = useScreenStyles();
  const { colors } = useThemeColors();
  const copy = useZavCopy();
  // The cast holds because the tab values come from the methods list. Disabling the tabs while
  // busy keeps the method from changing under a running step.
  return (
    <Tabs value={form.method} onValueChange={(method) => form.chooseSignupMethod(method as LoginMethod)}>
      <TabsList accessibilityLabel={copy("注册方式")} style={styles.methods}>
        {methods.map(({ method, label, Icon }) => {
          const chosen = method === form.method;
          return (
            <TabsTrigger
              key={method}
              value={method}
              disabled={form.busy}
              style={[styles.method, chosen && styles.methodChosen]}
            >
              <Icon size={17} color={chosen ? colors.primary : colors.mutedForeground} aria-hidden />
              <Text style={[styles.methodText, chosen && styles.methodTextChosen]}>{label}</Text>
            </TabsTrigger>
          );
        })}
      </TabsList>
    </Tabs>
  );
}
