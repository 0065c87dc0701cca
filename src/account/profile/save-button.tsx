/*
 * Draws the save action of the profile form: a filled button while there is something to save,
 * otherwise a muted, disabled one. During a save canSave is false as well, so the saving label
 * appears in the muted colour.
 */
import { Button, ButtonText } from "@/ui/button";
import { useThemeColors } from "@/ui/theme";
import type { ProfileFormState } from "./use-profile-form";

export function SaveButton({ form }: { form: ProfileFormState }) {
  const { colors } = useThemeColors();
  const { canSave, saving, save } = form;
  return (
    <Button
      variant="ghost"
      size="sm"
      disabled={!canSave}
      onPress={save}
      style={canSave && { backgroundColor: colors.foreground }}
    >
      <ButtonText style={{ color: canSave ? colors.background : colors.mutedForeground }}>
        {saving ? "保存中..." : "保存"}
      </ButtonText>
    </Button>
  );
}
