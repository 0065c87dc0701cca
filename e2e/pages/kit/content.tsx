/*
 * Draws one list of made-up materials twice: as cards in a horizontal rail, then as rows below
 * each other. The items differ in which optional fields they have, so both forms are seen with and
 * without picture, level, progress and history. A press on either form leads to the reader with
 * the item's id.
 */
import MoreHorizontal from "lucide-react-native/icons/ellipsis";
import { playedSummary, sectionsSummary } from "@/server/data/content-records";
import { ContentCard } from "@/ui/content-card";
import { ContentRow } from "@/ui/content-row";
import { Header, SectionHeader } from "@/ui/header";
import { HorizontalRail } from "@/ui/horizontal-rail";
import { IconButton } from "@/ui/icon-button";
import { kindLine } from "@/ui/kind-line";
import { Page } from "@/ui/page";
import type { MobileContentItem } from "../../../src/model/content-item";

/**
 * Builds the picture as a data address, so no request is needed. The SVG must be encoded, because
 * the bare % signs in its colours would be read as escapes. `picture(120)` gives a ground of hue
 * 120 and a circle of hue 150.
 */
const picture = (hue: number) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 130"><rect width="240" height="130" fill="hsl(${hue} 45% 60%)"/><circle cx="180" cy="40" r="60" fill="hsl(${hue + 30} 60% 75%)"/></svg>`,
  )}`;

/**
 * Spread first in each item, so that an item's own `tags` replace the empty list. Items without
 * their own share this one array.
 */
const common = { isFavorited: false, canFavorite: true, tags: [] };
/**
 * Ids must be unique, since they are the list keys as well as the reader's parameter. In the first
 * item the summary and `progress` both say 45 and should change together.
 */
const items: MobileContentItem[] = [
  {
    ...common,
    id: "1",
    title: "The Secret Life of Trees: How Forests Talk to Each Other Underground",
    kind: "video",
    category: "video",
    image: picture(120),
    subtitle: "Episode 3",
    meta: kindLine("video", ["B1", "12 min"]),
    level: "B1",
    tags: ["nature", "science", "unknown"],
    historyAt: "2026-03-07T09:05:00",
    historySummary: playedSummary(45),
    progress: 45,
  },
  {
    ...common,
    id: "2",
    title: "来源：BBC",
    kind: "audio",
    category: "podcast",
    meta: kindLine("audio", ["31 min", "World Service"]),
    tags: ["podcast"],
  },
  {
    ...common,
    id: "3",
    title: "未命名文档",
    kind: "reading",
    category: "reading",
    subtitle: "粘贴文本",
    meta: "文档",
    historySummary: sectionsSummary(12),
  },
  {
    ...common,
    id: "4",
    title: "Pride and Prejudice",
    kind: "reading",
    category: "book",
    meta: kindLine("book", ["C1", "Jane Austen"]),
    level: "C1",
  },
];

/** Cards and rows of material. */
export default function Content() {
  // Items 1 and 2 get a "more" button; 3 and 4 are of the kind "reading" and pass undefined
  // instead.
  return (
    <Page>
      <Header title="阅读" />
      <SectionHeader title="继续" href="/history" />
      <HorizontalRail
        data={items}
        keyExtractor={(item) => item.id}
        renderItem={(item) => (
          <ContentCard item={item} href={{ pathname: "/reader", params: { id: item.id } }} />
        )}
      />
      <SectionHeader title="已掌握" />
      {items.map((item) => (
        <ContentRow
          key={item.id}
          item={item}
          titleLines={2}
          href={{ pathname: "/reader", params: { id: item.id } }}
          action="继续"
          accessory={
            item.kind === "reading" ? undefined : (
              <IconButton Icon={MoreHorizontal} label="更多" onPress={() => {}} />
            )
          }
        />
      ))}
    </Page>
  );
}
