/*
 * Draws one item of the learner's material as a card: cover, facts, processing state, tags and the
 * buttons to open, edit, place and delete it. Opening navigates from here, while the other three
 * hand the item to the parent's callbacks. The card holds no state of its own, so the parent
 * decides whether the edit form is open and which deletion failure is shown.
 */
import { useRouter } from "expo-router";
import Trash2 from "lucide-react-native/icons/trash-2";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { materialLanguages } from "@/model/material-languages";
import { formatPlaybackTime } from "@/model/playback-time";
import type { ManagedContentItem } from "@/server/data/content-records";
import { AlertText } from "@/ui/alert-text";
import { ContentTags } from "@/ui/content-tags";
import { kindLine } from "@/ui/kind-line";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { CollectionCover } from "../../collections/components/collection-cover";
import { contentHref } from "../../content-href";
import { isInProgress, ownContentActions, ownContentKind } from "../own-content";
import { OwnContentForm } from "./own-content-form";
import { ProcessingLine } from "./processing-line";

type OwnContentCardProps = {
  item: ManagedContentItem;
  editing: boolean;
  disabled: boolean;
  /** Why this item could not be deleted, as Chinese copy. */
  deletionFailure?: string;
  /**
   * Called by the same button both to start and to cancel editing; the parent has to tell the two
   * apart by what it is editing already.
   */
  onEdit: (item: ManagedContentItem) => void;
  onPlace: (item: ManagedContentItem) => void;
  onDelete: (item: ManagedContentItem) => void;
};

/** One item of the learner's own material, with all that can be done with it. */
export function OwnContentCard(props: OwnContentCardProps) {
  const { item, editing, disabled, deletionFailure, onEdit, onPlace, onDelete } = props;
  const router = useRouter();
  const { danger } = useThemeColors();
  // Goes into the address that the open button leads to. The kind shown in the line of facts is
  // worked out apart from it, in kindOf.
  const kind = ownContentKind(item);
  // An item in progress can be neither opened nor newly put into editing. The edit button still
  // works when the form is already open, so that editing can be cancelled if processing begins
  // meanwhile. Deleting does not depend on this.
  const waiting = isInProgress(item);
  const actions = ownContentActions[item.kind];
  return (
    <Surface style={styles.card}>
      <View style={styles.row}>
        {item.coverUrl && <CollectionCover uri={item.coverUrl} />}
        <OwnContentFacts item={item} />
        <Pill
          label={editing ? "取消" : "编辑"}
          active={editing}
          disabled={disabled || (waiting && !editing)}
          onPress={() => onEdit(item)}
        />
      </View>
      {item.processing && <ProcessingLine processing={item.processing} disabled={disabled} />}
      <ContentTags tags={item.tags} />
      <SideBySide>
        <Pill
          label={actions.open}
          disabled={disabled || waiting}
          onPress={() => router.navigate(contentHref({ id: item.id, kind }))}
        />
        <Pill label="加入合集" onPress={() => onPlace(item)} />
      </SideBySide>
      {editing && <OwnContentForm item={item} disabled={disabled} />}
      {deletionFailure && <AlertText>{deletionFailure}</AlertText>}
      <PressableView disabled={disabled} onPress={() => onDelete(item)} style={styles.delete}>
        <Trash2 size={16} color={danger} aria-hidden />
        <Text size="sm" tone="danger" style={styles.strong}>
          {actions.remove}
        </Text>
      </PressableView>
    </Surface>
  );
}

/**
 * The category is tested before the media type, so a video in the category "book" is named
 * "audiobook", not "video". A document is a "book" or stays a "document". Any media type other
 * than "video", a missing one included, ends as "audio".
 */
function kindOf({ kind, mediaType, category }: ManagedContentItem) {
  if (kind === "document") return category === "book" ? "book" : kind;
  if (category === "book") return "audiobook";
  return mediaType === "video" ? "video" : "audio";
}

function OwnContentFacts({ item }: { item: ManagedContentItem }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { title, untitled, subtitle, author, format, level, duration } = item;
  // Undefined for a language that is not in the list; the item's raw value is then shown in place
  // of a translated label.
  const language = materialLanguages.find(({ value }) => value === item.language);
  // The order here is the order given to kindLine. Gaps are not filtered out: a missing format
  // leaves undefined, and a duration of 0 stays 0 without being formatted as a time.
  const facts = [
    language ? copy(language.label) : item.language,
    format?.toUpperCase(),
    level,
    duration && formatPlaybackTime(duration),
  ];
  // An author equal to the subtitle is left out, so that the same words do not stand on two lines.
  // Title, subtitle and author are the learner's data; of these, only an untitled item's title is
  // localized.
  return (
    <View style={styles.facts}>
      <Text localize={untitled} style={kit.rowTitle}>
        {title}
      </Text>
      {subtitle !== "" && (
        <Text numberOfLines={2} localize={false} style={kit.meta}>
          {subtitle}
        </Text>
      )}
      {author && author !== subtitle && (
        <Text numberOfLines={1} localize={false} style={kit.meta}>
          {author}
        </Text>
      )}
      <Text style={kit.meta}>{kindLine(kindOf(item), facts)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexGrow: 1 },
  row: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "flex-end",
    alignItems: "flex-start",
    gap: 12,
  },
  // Where large words leave less than this, the button behind it takes the next line.
  facts: { flexGrow: 1, flexShrink: 1, flexBasis: 110, gap: 4 },
  delete: { minHeight: 44, alignSelf: "flex-start", flexDirection: "row", alignItems: "center", gap: 6 },
  strong: { fontWeight: "700" },
});
