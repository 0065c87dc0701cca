import { useRouter } from "expo-router";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import Library from "lucide-react-native/icons/library";
import Search from "lucide-react-native/icons/search";
import { useDeferredValue, useRef } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import type { MobileContentItem } from "@/model/content-item";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { type MobileHomeData, useMobileHomeQuery } from "@/server/data/home";
import { StudyPlanCard } from "@/study/study-plan-card";
import { AdaptiveColumns } from "@/ui/adaptive-columns";
import { ContentCard } from "@/ui/content-card";
import { DataState } from "@/ui/data-state";
import { SectionHeader } from "@/ui/header";
import { HorizontalRail } from "@/ui/horizontal-rail";
import { spacing, useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { PressableLink } from "@/ui/pressable-link";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { MobileResumeOnboarding } from "./components/resume-onboarding";
import { contentHref } from "./content-href";
import { homeRecommendationSections, wholeRailsInView } from "./home-sections";

/** The first tab: what the learner was busy with last, and what to take up next. */
export function HomeScreen() {
  const { data, isLoading, isError, isStale, refetch } = useMobileHomeQuery();
  const wasInView = useRef(false);
  useStudyRefresh(() => {
    // A start may have asked for the data already, a moment before this tab stands. What was asked for before the learner
    // left it knows nothing of what they have played since.
    if (wasInView.current || isStale) void refetch();
    wasInView.current = true;
  });
  const failure = (
    <DataState title="推荐暂时无法加载" detail="请检查网络后重试。" onRetry={() => void refetch()} />
  );
  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <MobileResumeOnboarding />
      <SearchEntry />
      {isError && data && failure}
      {data ? (
        <AdaptiveColumns
          primary={
            <>
              <StudyPlanCard compact />
              <ContinueSection items={data.continueItems} />
            </>
          }
          secondary={
            <Recommendations lists={data.recommendations} belowRail={data.continueItems.length > 0} />
          }
        />
      ) : isLoading ? (
        <DataState loading skeleton="list" title="正在加载学习数据" detail="正在同步你的进度。" />
      ) : (
        failure
      )}
    </Page>
  );
}

/** Looks like a search field and leads to the real one. */
function SearchEntry() {
  const router = useRouter();
  const { colors } = useThemeColors();
  return (
    <PressableView
      label="搜索内容"
      onPress={() => router.navigate("/discover")}
      style={[styles.search, { backgroundColor: colors.secondary }]}
    >
      <Search size={19} color={colors.mutedForeground} aria-hidden />
      <Text numberOfLines={1} style={[styles.searchText, { color: colors.mutedForeground }]}>
        搜索视频、播客、书籍…
      </Text>
    </PressableView>
  );
}

function ContinueSection({ items }: { items: MobileContentItem[] }) {
  return (
    <View>
      <SectionHeader title="接着上次的" href="/history" actionLabel="全部历史" />
      <Rail items={items} hint="从喜欢的内容开始，学习进度会保存在这里。" />
    </View>
  );
}

type RecommendationsProps = {
  lists: MobileHomeData["recommendations"];
  /** Whether there are cards to continue above, where the window has one column. */
  belowRail: boolean;
};

function Recommendations({ lists, belowRail }: RecommendationsProps) {
  const { width, height } = useWindowDimensions();
  // The least that stands above the first rail, and below it the tabs.
  const taken = width >= adaptiveLayout.readerBreakpoint ? 100 : belowRail ? 620 : 420;
  // The cards take longer to draw than all else here. The first view has those that it shows; the others follow at
  // once, but only beside and below the last rail in view, where a taller card moves nothing that is seen.
  const whole = useDeferredValue(homeRecommendationSections.length, wholeRailsInView(height - taken));
  return (
    <>
      <View style={styles.groupTitle}>
        <SectionHeader title="为你推荐" />
      </View>
      {homeRecommendationSections.slice(0, whole + 1).map(({ key, title, filter }, index) => (
        <View key={key}>
          <SectionHeader
            title={title}
            href={{ pathname: "/discover", params: { filter } }}
            actionLabel="查看全部"
          />
          <Rail items={lists[key]} hint="当前类别暂无推荐内容。" inViewOnly={index >= whole} />
        </View>
      ))}
      <DiscoverLink />
    </>
  );
}

type RailProps = { items: MobileContentItem[]; hint: string; inViewOnly?: boolean };

function Rail({ items, hint, inViewOnly }: RailProps) {
  const kit = useMobileStyles();
  // Wider windows may have another column beside the rail.
  const endsAtEdge = useWindowDimensions().width < adaptiveLayout.readerBreakpoint;
  if (items.length === 0) return <Text style={kit.subtitle}>{hint}</Text>;
  return (
    <View style={endsAtEdge && styles.toEdge}>
      <HorizontalRail
        data={items}
        inViewOnly={inViewOnly}
        keyExtractor={({ id }) => id}
        renderItem={(item) => <ContentCard item={item} href={contentHref(item)} />}
      />
    </View>
  );
}

function DiscoverLink() {
  const kit = useMobileStyles();
  const { colors } = useThemeColors();
  return (
    <PressableLink href="/discover" style={[styles.discover, { borderTopColor: colors.border }]}>
      <Library size={28} color={colors.primary} aria-hidden />
      <View style={kit.headerCopy}>
        <Text style={kit.cardTitle}>发现更多好内容</Text>
        <Text style={kit.meta}>视频、播客、书籍与文档</Text>
      </View>
      <ChevronRight size={18} color={colors.mutedForeground} aria-hidden />
    </PressableLink>
  );
}

const styles = StyleSheet.create({
  search: {
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    minHeight: spacing.touch,
    borderRadius: 14,
    paddingHorizontal: 14,
  },
  searchText: { flex: 1, fontSize: 15, lineHeight: 20 },
  toEdge: { marginRight: -spacing.gutter },
  groupTitle: { marginBottom: -spacing.gutter / 2 },
  discover: {
    flexDirection: "row",
    alignItems: "center",
    gap: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
    paddingTop: 20,
    paddingBottom: 4,
  },
});
