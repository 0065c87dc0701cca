/*
 * Switches between the password form and a button that opens it. Closing the form reports whether
 * a password was saved, and that alone decides whether the confirmation shows.
 */
import { useState } from "react";
import { Button, ButtonText } from "@/ui/button";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { PasswordForm } from "./password-form";

/** The form, and the way back to it once it was closed. */
export function PasswordSection({ startOpen = false }: { startOpen?: boolean }) {
  // Read on the first render only; changing `startOpen` later has no effect.
  const [open, setOpen] = useState(startOpen);
  const [saved, setSaved] = useState(false);
  return (
    <Surface>
      {open ? (
        <PasswordForm
          onClose={(next) => {
            setOpen(false);
            setSaved(next);
          }}
        />
      ) : (
        <Button
          variant="outline"
          onPress={() => {
            // Removes the confirmation of the last save before the form opens again.
            setSaved(false);
            setOpen(true);
          }}
        >
          <ButtonText variant="outline">设置或修改密码</ButtonText>
        </Button>
      )}
      {saved && (
        <Text role="status" size="sm" tone="muted">
          密码已保存。
        </Text>
      )}
    </Surface>
  );
}
