import { lazy, Suspense } from "react";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { SettingsLink } from "@/ui/settings-link";
import { useBack } from "@/ui/use-back";

// It brings the texts that only the assistant's screens need.
const MobileZavSettings = lazy(async () => ({
  default: (await import("../loaded-on-use")).MobileZavSettings,
}));

/** The assistant's memory, voices, manner and tools. */
export function ZavSettingsScreen() {
  return (
    <Page>
      <Header title="Zav 设置" onBack={useBack("/(tabs)/mine")} />
      <SettingsLink title="外部服务" detail="管理授权与默认保存位置" href="/settings-integrations" />
      <Suspense fallback={<DataState loading skeleton="form" title="正在读取 Zav 设置" />}>
        <MobileZavSettings />
      </Suspense>
    </Page>
  );
}
