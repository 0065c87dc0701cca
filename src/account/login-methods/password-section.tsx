import { useState } from "react";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { Button, ButtonText } from "@/ui/button";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { PasswordForm } from "./password-form";

type PasswordSectionProps = { startOpen?: boolean };

/** Another account starts anew. */
export function PasswordSection({ startOpen = false }: PasswordSectionProps) {
  return <PasswordControls key={useContentOwnerId()} startOpen={startOpen} />;
}

function PasswordControls({ startOpen }: Required<PasswordSectionProps>) {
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
