/*
 * Shows one of three account sections, chosen by the section parameter of the route. The parameter
 * is checked against the known sections, and the account is checked for being anonymous, before
 * anything is drawn; a request that doesn't fit is sent back to the profile. The body then waits
 * for the account data where the section depends on it.
 */
import { Redirect, useLocalSearchParams } from "expo-router";
import { useTranslation } from "react-i18next";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useUserId } from "@/server/session/use-user-id";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { useBack } from "@/ui/use-back";
import { AccountDeletionSection } from "../deletion/account-deletion-section";
import { LoginMethodsSection } from "../login-methods/login-methods-section";
import { PasswordSection } from "../login-methods/password-section";
import { useMobileMineQuery } from "./queries";

/**
 * The type, the check of the route and the titles all follow from this list: a section added here
 * won't compile until it has a title.
 */
const sections = ["login-methods", "password", "delete-account"] as const;
export type ProfileSection = (typeof sections)[number];

/** The sign-in methods, the password or the account's deletion, as the address asks. */
export function ProfileSettingsScreen() {
  const { t } = useTranslation();
  const copy = useZavCopy();
  const parameters = useLocalSearchParams();
  // A route parameter may be absent, unknown or, when repeated, an array. Comparing it with each
  // known section turns all of these into undefined, which leads to the redirect below.
  const section = sections.find((known) => known === parameters.section);
  const mine = useMobileMineQuery();
  const onBack = useBack("/profile");
  // While the account is still loading, isAnonymous is undefined and nobody is redirected; an
  // anonymous learner is sent away as soon as the data arrives. This return has to stay below the
  // hooks, which must run on every render.
  if (!section || (section !== "login-methods" && mine.data?.isAnonymous))
    return <Redirect href="/profile" />;
  const titles: Record<ProfileSection, string> = {
    "login-methods": t("accountBinding.title"),
    password: copy("密码管理"),
    "delete-account": t("accountDeletion.title"),
  };
  return (
    <Page maxWidth={adaptiveLayout.formWidth}>
      <Header title={titles[section]} localize={false} backLabel="返回上一页" onBack={onBack} />
      <SectionBody section={section} mine={mine} />
    </Page>
  );
}

type SectionBodyProps = { section: ProfileSection; mine: ReturnType<typeof useMobileMineQuery> };

function SectionBody({ section, mine }: SectionBodyProps) {
  const userId = useUserId();
  // Comes before the checks of the account because this section is open to every account and needs
  // nothing from the query.
  if (section === "login-methods") return <LoginMethodsSection key={userId} />;
  if (mine.isPending)
    return <DataState loading skeleton="form" title="正在加载个人资料" detail="正在读取当前账号。" />;
  // Reached only after a failed reading without earlier data; with older data at hand the section
  // is still shown.
  if (!mine.data)
    return (
      <DataState
        title="个人资料加载失败"
        detail="请检查网络和登录状态。"
        onRetry={() => void mine.refetch()}
      />
    );
  return section === "password" ? (
    <PasswordSection key={userId} startOpen />
  ) : (
    <AccountDeletionSection key={userId} />
  );
}
