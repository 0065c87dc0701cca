/*
 * Lets the learner edit the display name and the avatar, and leads on to the sign-in methods, the
 * password and the deletion of the account. The form is mounted only once there is account data,
 * because it takes its starting values from it; before that a skeleton or an error stands in its
 * place. All edits live in one form object, which is handed to the avatar, the save button and the
 * avatar sheet, so they agree on what is busy and what has changed.
 */
import { useRouter } from "expo-router";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import ShieldCheck from "lucide-react-native/icons/shield-check";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { useBack } from "@/ui/use-back";
import { ProfileAvatar } from "./profile-avatar";
import { AccountSheet, AvatarSheet } from "./profile-sheets";
import { type MobileMineData, useMobileMineQuery } from "./queries";
import { SaveButton } from "./save-button";
import { useProfileForm } from "./use-profile-form";

/** Name and avatar, and the ways to the account's own settings. */
export function ProfileScreen() {
  // Used as the key of the form, so that another account gets a fresh one and doesn't inherit the
  // name or picture typed for the last.
  const userId = useUserId();
  const mine = useMobileMineQuery();
  // Asks for data and not for success: when a later reading fails, the query keeps its old data,
  // and the form stays mounted with the learner's unsaved edits.
  return mine.data ? <ProfileForm key={userId} mine={mine.data} /> : <NoProfile mine={mine} />;
}

function NoProfile({ mine }: { mine: ReturnType<typeof useMobileMineQuery> }) {
  // The hook inside the header's props is allowed because the header is drawn in every state, so
  // it is called on each render.
  return (
    <Page maxWidth={adaptiveLayout.formWidth}>
      <Header title="个人资料" backLabel="返回上一页" onBack={useBack("/(tabs)/mine")} />
      {mine.isPending ? (
        <DataState loading skeleton="form" title="正在加载个人资料" detail="正在读取当前账号。" />
      ) : (
        <DataState
          title="个人资料加载失败"
          detail="请检查网络和登录状态。"
          onRetry={() => void mine.refetch()}
        />
      )}
    </Page>
  );
}

function ProfileForm({ mine }: { mine: MobileMineData }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  // Serves both the back button and the form, which calls it once a save has succeeded. Leaving
  // with unsaved edits is guarded inside the form hook, not here.
  const leave = useBack("/(tabs)/mine");
  const form = useProfileForm(mine, leave);
  // One value for both sheets, so they can't be open together; undefined means that neither is.
  const [sheet, setSheet] = useState<"avatar" | "account">();
  const close = () => setSheet(undefined);
  // An anonymous account gets no menu for password and deletion, and the settings screen turns it
  // away from those two sections as well. While the form is busy the name, the avatar, the menu
  // and the row below are all locked, so nothing can be edited under a running upload or save.
  return (
    <>
      <Page maxWidth={adaptiveLayout.formWidth}>
        <Header
          title="个人资料"
          backLabel="返回上一页"
          onBack={leave}
          action={
            <View style={styles.actions}>
              <SaveButton form={form} />
              {!mine.isAnonymous && (
                <IconButton
                  Icon={Ellipsis}
                  label="更多账号操作"
                  disabled={form.busy}
                  onPress={() => setSheet("account")}
                />
              )}
            </View>
          }
        />
        <ProfileAvatar form={form} onPress={() => setSheet("avatar")} />
        <Text style={kit.cardTitle}>显示名称</Text>
        <Input
          accessibilityLabel={copy("显示名称")}
          placeholder="输入显示名称"
          autoCapitalize="words"
          maxLength={80}
          editable={!form.busy}
          value={form.name}
          onChangeText={form.setName}
        />
        {form.isNameMissing && <AlertText>请输入显示名称。</AlertText>}
        {form.status && (
          <Text role="status" size="sm" tone="muted">
            {form.status}
          </Text>
        )}
        <LoginMethodsRow label={mine.loginLabel} disabled={form.busy} />
      </Page>
      {sheet === "avatar" && <AvatarSheet form={form} onClose={close} />}
      {sheet === "account" && <AccountSheet onClose={close} />}
    </>
  );
}

/**
 * Shown to anonymous accounts too, since the sign-in methods are the one section the settings
 * screen opens for them.
 */
function LoginMethodsRow({ label, disabled }: { label: string; disabled: boolean }) {
  const kit = useMobileStyles();
  const { t } = useTranslation();
  const router = useRouter();
  const { colors } = useThemeColors();
  // The title has already been translated by t, and the label is the account's own address or
  // number, hence localize={false} on both. An account with neither has an empty label, and its
  // line is left out so that the title stands alone.
  return (
    <PressableView
      disabled={disabled}
      onPress={() => router.navigate({ pathname: "/profile-settings", params: { section: "login-methods" } })}
      style={[styles.row, { borderTopColor: colors.border }]}
    >
      <ShieldCheck size={20} color={colors.mutedForeground} aria-hidden />
      <View style={styles.rowText}>
        <Text localize={false} style={kit.cardTitle}>
          {t("accountBinding.title")}
        </Text>
        {label !== "" && (
          <Text localize={false} style={kit.meta}>
            {label}
          </Text>
        )}
      </View>
      <ChevronRight size={18} color={colors.mutedForeground} aria-hidden />
    </PressableView>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: "row", alignItems: "center", gap: 8 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: 72,
    marginTop: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  rowText: { flex: 1, gap: 2 },
});
