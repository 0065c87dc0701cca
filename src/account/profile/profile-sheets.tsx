/*
 * Holds the two sheets that the profile screen opens: one for changing the avatar, one for the
 * password and the deletion of the account. Every choice goes through the dismiss function that
 * the sheet provides, and what should follow is passed along as a callback. The avatar choices act
 * on the shared profile form, while the account choices only navigate to the settings screen.
 */
import { useRouter } from "expo-router";
import FolderOpen from "lucide-react-native/icons/folder-open";
import Images from "lucide-react-native/icons/images";
import KeyRound from "lucide-react-native/icons/key-round";
import Trash2 from "lucide-react-native/icons/trash-2";
import X from "lucide-react-native/icons/x";
import type { ComponentType, ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { SettingsButton } from "@/ui/settings-row";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { ProfileSection } from "./profile-settings-screen";
import type { ProfileFormState } from "./use-profile-form";

type SheetProps = { onClose: () => void };

/**
 * The choices change the form and not the account: a picked or removed picture takes effect when
 * the learner saves.
 */
export function AvatarSheet({ form, onClose }: SheetProps & { form: ProfileFormState }) {
  const kit = useMobileStyles();
  // The promise of chooseAvatar can be dropped with void, because it reports its own failures
  // through the form's status. The row for removing follows the form's picture, so it is there for
  // a freshly uploaded one too; removing that one doesn't bring back the stored avatar but clears
  // both.
  return (
    <MaterialSheet title="编辑头像" onClose={onClose}>
      {(dismiss) => (
        <View style={styles.rows}>
          <Text style={kit.meta}>支持 JPG、PNG、GIF 或 WebP，最大 5 MB。</Text>
          <Row
            Icon={Images}
            title="从相册选择"
            onPress={() => dismiss(() => void form.chooseAvatar("photos"))}
          />
          <Row
            Icon={FolderOpen}
            title="选择文件"
            onPress={() => dismiss(() => void form.chooseAvatar("files"))}
          />
          {form.picture && (
            <Row Icon={Trash2} title="移除头像" destructive onPress={() => dismiss(form.removeAvatar)} />
          )}
          <Row Icon={X} title="取消" onPress={() => dismiss()} />
        </View>
      )}
    </MaterialSheet>
  );
}

export function AccountSheet({ onClose }: SheetProps) {
  const { t } = useTranslation();
  const router = useRouter();
  // Typed with the sections the settings screen knows, as that screen redirects any other value to
  // the profile. The password row, for instance, opens it with section set to "password".
  const open = (section: ProfileSection) =>
    router.navigate({ pathname: "/profile-settings", params: { section } });
  return (
    <MaterialSheet title="更多账号操作" onClose={onClose}>
      {(dismiss) => (
        <View style={styles.rows}>
          <Row Icon={KeyRound} title="密码管理" onPress={() => dismiss(() => open("password"))} />
          <Row
            Icon={Trash2}
            title={t("accountDeletion.title")}
            destructive
            onPress={() => dismiss(() => open("delete-account"))}
          />
          <Row Icon={X} title="取消" onPress={() => dismiss()} />
        </View>
      )}
    </MaterialSheet>
  );
}

/**
 * The icon is passed as a component, so that the row can choose its colour.
 */
type RowProps = {
  Icon: ComponentType<{ size: number; color: string }>;
  title: string;
  destructive?: boolean;
  onPress: () => void;
};

/**
 * Destructive is taken out of the other props because it is needed twice, for the colour of the
 * icon here and for the button itself. Title and onPress pass through unchanged.
 */
function Row({ Icon, destructive = false, ...row }: RowProps) {
  const { colors, danger } = useThemeColors();
  const icon: ReactNode = <Icon size={20} color={destructive ? danger : colors.foreground} />;
  return <SettingsButton plain icon={icon} destructive={destructive} {...row} />;
}

const styles = StyleSheet.create({ rows: { paddingHorizontal: 20 } });
