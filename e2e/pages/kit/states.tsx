/*
 * Shows the kit's error states and its loading skeletons side by side, with fixed texts. Retrying
 * does nothing here, as the handlers are empty. The page is given the wide maximum width because
 * the skeletons stand in two columns.
 */
import { View } from "react-native";
import { AdaptiveColumns } from "@/ui/adaptive-columns";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Surface } from "@/ui/surface";

/** What screens show before they have something to show. */
export default function States() {
  // Eight skeleton layouts, four to a column, each its own key. The last state is the dark form,
  // so it gets a black ground; it also goes without a detail line.
  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <Header title="加载中" />
      <Surface>
        <DataState
          title="登录尝试过于频繁，请稍后再试"
          detail="无法连接登录服务，请检查网络、代理设置和系统时间"
          onRetry={() => {}}
        />
      </Surface>
      <AdaptiveColumns
        primary={(["list", "form", "text", "compact"] as const).map((layout) => (
          <LoadingSkeleton key={layout} label="加载中" layout={layout} />
        ))}
        secondary={(["reader", "player", "card", "calendar"] as const).map((layout) => (
          <LoadingSkeleton key={layout} label="加载中" layout={layout} />
        ))}
      />
      <View style={{ backgroundColor: "black" }}>
        <DataState dark title="登录尝试过于频繁，请稍后再试" onRetry={() => {}} />
      </View>
    </Page>
  );
}
