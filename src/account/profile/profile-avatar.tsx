/*
 * Draws the round avatar that opens the avatar menu, with a pencil badge at its corner. The
 * picture and the name come from the form, not from the stored account, so unsaved edits show at
 * once. While the form is busy the button is disabled.
 */
import Pencil from "lucide-react-native/icons/pencil";
import { StyleSheet, View } from "react-native";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { AvatarPicture } from "./avatar-picture";
import type { ProfileFormState } from "./use-profile-form";

type ProfileAvatarProps = { form: ProfileFormState; onPress: () => void };

/** The picture, or the first letter of the name. */
export function ProfileAvatar({ form, onPress }: ProfileAvatarProps) {
  const { colors } = useThemeColors();
  const { name, picture, busy, uploading, status } = form;
  // Destructuring a string takes its first code point, so an emoji isn't cut in half as it would
  // be by name[0]. " ada " gives "a", drawn as "A"; an empty or blank name gives "?".
  const [initial = "?"] = name.trim();
  // The line under the picture fills the time in which an image is being picked and the form has
  // no status yet. Once there is one, the profile screen shows it, and this line goes so that the
  // two don't stand together.
  return (
    <View style={styles.area}>
      <PressableView label={uploading ? "上传中..." : "编辑头像"} disabled={busy} onPress={onPress}>
        <View style={[styles.avatar, { backgroundColor: colors.secondary }]}>
          <AvatarPicture uri={picture}>
            <Text localize={false} style={styles.initial}>
              {initial.toUpperCase()}
            </Text>
          </AvatarPicture>
        </View>
        <View style={[styles.badge, { backgroundColor: colors.foreground, borderColor: colors.background }]}>
          <Pencil size={13} color={colors.background} aria-hidden />
        </View>
      </PressableView>
      {uploading && !status && (
        <Text role="status" size="sm" tone="muted">
          上传中...
        </Text>
      )}
    </View>
  );
}

/**
 * The hidden overflow cuts the picture to the circle. The badge is a sibling of the avatar and not
 * its child, otherwise its corner would be cut off too.
 */
const styles = StyleSheet.create({
  area: { alignItems: "center", gap: 8, paddingVertical: 12 },
  avatar: {
    width: 88,
    height: 88,
    borderRadius: 44,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
  },
  initial: { fontSize: 34, lineHeight: 42, fontWeight: "700" },
  badge: {
    position: "absolute",
    right: 0,
    bottom: 0,
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 2,
    alignItems: "center",
    justifyContent: "center",
  },
});
