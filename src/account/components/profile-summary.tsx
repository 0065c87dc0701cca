/*
 * Draws the row with the picture, name, level and login label of an account, and opens the profile
 * when pressed. The account comes from the parent, while the level is read here from the learning
 * preferences.
 */
import Pencil from "lucide-react-native/icons/pencil";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileLearningPreferencesQuery } from "@/server/data/learning-preferences";
import { useMobileStyles } from "@/ui/kit-styles";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";
import { AvatarPicture } from "../profile/avatar-picture";
import type { MobileMineData } from "../profile/queries";

/** Who is signed in; leads to the profile. */
export function ProfileSummary({ account }: { account: MobileMineData }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { colors, accents } = useThemeColors();
  // Undefined while the preferences load or when they could not be read. The row does not wait for
  // them and just goes without a level.
  const level = useMobileLearningPreferencesQuery().data?.currentCefrLevel;
  // Level "B1" and login label "phone" give "B1 · phone"; without a level the line is "phone"
  // alone, with no separator.
  const meta = [level, account.loginLabel].filter(Boolean).join(" · ");
  return (
    <PressableLink
      href="/profile"
      accessibilityRole="button"
      accessibilityHint={copy("编辑个人资料")}
      style={kit.rowMain}
    >
      <View style={[styles.avatar, { backgroundColor: accents.accentSurface }]}>
        <AvatarPicture uri={account.image}>
          <ZavIcon size={40} />
        </AvatarPicture>
      </View>
      <View style={kit.rowCopy}>
        <View style={styles.name}>
          {/* A name of the learner's own stays as it is; only the default one is copy. */}
          <Text localize={account.unnamed} numberOfLines={1} style={[kit.sectionTitle, styles.shrinking]}>
            {account.name}
          </Text>
          <Pencil size={13} color={colors.mutedForeground} aria-hidden />
        </View>
        <Text localize={false} numberOfLines={1} style={kit.meta}>
          {meta}
        </Text>
      </View>
    </PressableLink>
  );
}

/**
 * The clipping is what gives the picture the rounded corners of its box. The name may shrink, so
 * that a long one is cut to its single line and leaves room for the pencil beside it.
 */
const styles = StyleSheet.create({
  avatar: {
    width: 56,
    height: 56,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
  name: { flexDirection: "row", alignItems: "center", gap: 6 },
  shrinking: { flexShrink: 1 },
});
