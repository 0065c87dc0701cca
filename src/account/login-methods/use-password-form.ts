/*
 * Holds the state of a password form, for a first password or for changing an existing one. A save
 * checks the typed fields first and goes to the server only when nothing is wrong. What the server
 * call brings back becomes a message under a field or ends in onSaved.
 */
import { useState } from "react";
import { changePassword, setFirstPassword } from "@/server/session/password";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { passwordValidationError } from "../sign-in/login-password-rule";

const nothingTyped = { current: "", next: "", confirm: "" };
export type PasswordField = keyof typeof nothingTyped;
type Messages = Partial<Record<PasswordField | "submit", string>>;

/** Everything that keeps a password from being sent, by its field. */
function passwordProblems(mode: "set" | "change", fields: typeof nothingTyped): Messages {
  const next = passwordValidationError(fields.next);
  return {
    ...(mode === "change" && !fields.current && { current: "请输入当前密码。" }),
    ...(next && { next }),
    ...(fields.confirm !== fields.next && { confirm: "两次输入的密码不一致。" }),
  };
}

export function usePasswordForm(mode: "set" | "change", onSaved: () => void) {
  const [fields, setFields] = useState(nothingTyped);
  const [messages, setMessages] = useState<Messages>({});
  const { running, run } = useOneAtATime<"save">();

  /** Answers with what went wrong. */
  async function send(): Promise<Messages | undefined> {
    // A false answer from changePassword is shown at the current password, a throw from either
    // call at the whole form, so save needs no catch of its own.
    try {
      if (mode === "set") await setFirstPassword(fields.next);
      else if (!(await changePassword(fields.current, fields.next))) return { current: "当前密码不正确。" };
    } catch {
      return { submit: "密码保存失败，请重试。" };
    }
    return undefined;
  }

  const save = () =>
    run("save", async (isMounted) => {
      const problems = passwordProblems(mode, fields);
      // Set even when there are no problems, which clears the messages of the last try before
      // sending.
      setMessages(problems);
      if (Object.keys(problems).length > 0) return;
      const failed = await send();
      // The form may be gone by the time the answer comes; then neither the messages nor onSaved
      // are touched.
      if (!isMounted()) return;
      if (failed) setMessages(failed);
      else onSaved();
    });

  return {
    fields,
    messages,
    busy: running !== undefined,
    edit: (field: PasswordField, text: string) => setFields((earlier) => ({ ...earlier, [field]: text })),
    save,
  };
}
