/*
 * Shows the cover a record would be saved with, beside pills for picking, dropping and resetting,
 * with the presets and an optional address input below. It keeps no state: the controls call into
 * `choice`, and the result comes back through `choice.shown`. A picked picture goes before the
 * address until it is dropped or another cover is chosen.
 */
import { StyleSheet, View } from "react-native";
import { AlertText } from "@/ui/alert-text";
import { FormField } from "@/ui/form-field";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import type { CoverChoice } from "../use-cover-choice";
import { CollectionCover } from "./collection-cover";
import { CoverPresetPicker } from "./cover-preset-picker";

type CoverFieldProps = {
  choice: CoverChoice;
  disabled: boolean;
  /** Offers the address of any picture, too. */
  withAddress?: boolean;
  /** What is wrong with a picture, where the form has no other place to say it. */
  message?: string | null;
};

/** Shows the cover that a record will have, and every way to change it. */
export function CoverField({ choice, disabled, withAddress = false, message }: CoverFieldProps) {
  const kit = useMobileStyles();
  // A picture hides the address but does not erase it. The presets get null meanwhile, so none is
  // marked. Dropping the picture brings the old address back, while the reset calls `change(null)`
  // and clears both.
  const { picture } = choice;
  // The input shows a null address as empty text, but emptying it by hand stores an empty string;
  // `upload` turns that into null when the record is saved.
  return (
    <View style={styles.field}>
      <View style={styles.row}>
        <CollectionCover uri={choice.shown} />
        <View style={styles.ways}>
          <SideBySide>
            <Pill label="上传封面" disabled={disabled} onPress={() => void choice.choose("files")} />
            <Pill label="从相册选择" disabled={disabled} onPress={() => void choice.choose("photos")} />
            {picture && <Pill label="取消封面上传" disabled={disabled} onPress={choice.dropPicture} />}
            <Pill label="恢复默认" disabled={disabled} onPress={() => choice.change(null)} />
          </SideBySide>
          {picture && (
            <Text numberOfLines={1} localize={false} style={kit.meta}>
              {picture.name}
            </Text>
          )}
        </View>
      </View>
      {message && <AlertText>{message}</AlertText>}
      <CoverPresetPicker
        value={picture ? null : choice.address}
        disabled={disabled}
        onChange={choice.change}
      />
      {withAddress && (
        <FormField label="封面 URL（可选）">
          <Input
            placeholder="封面 URL（可选）"
            autoCapitalize="none"
            autoCorrect={false}
            inputMode="url"
            editable={!disabled}
            value={choice.address ?? ""}
            onChangeText={choice.change}
          />
        </FormField>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 12 },
  row: { flexDirection: "row", alignItems: "center", gap: 14 },
  ways: { flex: 1, minWidth: 0, gap: 8 },
});
