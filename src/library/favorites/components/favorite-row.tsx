import Ellipsis from "lucide-react-native/icons/ellipsis";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileContentItem } from "@/model/content-item";
import { formatPlaybackTime } from "@/model/playback-time";
import { itemsSummary, readSummary } from "@/server/data/content-records";
import { ContentRow } from "@/ui/content-row";
import { IconButton } from "@/ui/icon-button";
import {
  type FavoriteRecord,
  favoriteCategory,
  favoriteHref,
  favoriteKind,
  isDocumentTab,
} from "../favorite-records";

type FavoriteRowProps = { record: FavoriteRecord; locked: boolean; onMore: () => void };

/** A favorite in the library tab. */
export function FavoriteRow({ record, locked, onMore }: FavoriteRowProps) {
  const copy = useZavCopy();
  const { id, title, author, subtitle, duration, itemCount, level, progress, tab } = record;
  const item: MobileContentItem = {
    id,
    title: title ?? "未命名内容",
    untitled: !title,
    kind: favoriteKind(record),
    category: favoriteCategory(record),
    image: record.cover,
    subtitle: author ?? subtitle,
    meta:
      itemCount !== undefined ? copy(itemsSummary(itemCount)) : duration ? formatPlaybackTime(duration) : "",
    level,
    tags: record.tags,
    isFavorited: true,
    canFavorite: true,
    historySummary: isDocumentTab(tab) && progress !== undefined ? readSummary(progress) : undefined,
  };
  return (
    <ContentRow
      item={item}
      titleLines={2}
      href={favoriteHref(record)}
      accessory={
        <IconButton
          variant="card"
          Icon={Ellipsis}
          label={fillCopy("{title}的更多操作", { title: title ?? copy("未命名内容") })}
          disabled={locked}
          onPress={onMore}
        />
      }
    />
  );
}
