/*
 * Builds the bar under the text from the loaded data and the page count. The middle part, `place`,
 * takes one of three forms: chapter controls for a book, steps both ways for a text of several
 * sections, or a bare page count. Steps report an index through `onOpenSection` and change nothing
 * here; the new part comes back in `data`, and its index keys the step buttons anew.
 */
import Bookmark from "lucide-react-native/icons/bookmark";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import ListIcon from "lucide-react-native/icons/list";
import Undo from "lucide-react-native/icons/undo-2";
import type { ComponentProps } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { Favorite } from "@/library/use-favorite-toggle";
import { GlassDock } from "@/ui/glass-dock";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useSettled } from "@/ui/use-settled";
import { type MobileReaderData, openSectionOf } from "../records/reader-data";

/**
 * `page` and `pages` count within the open part, while the index given to `onOpenSection` counts
 * parts from 0.
 */
type ReaderDockProps = {
  data: MobileReaderData;
  /** Counted from 1; both are 0 until all pages are cut, and without a text. */
  page: number;
  pages: number;
  favorite: Favorite | undefined;
  onContents: () => void;
  onOpenSection: (index: number) => void;
  /** Present after a link has led away from where the learner was in the book. */
  onReturn: (() => void) | undefined;
};

/** Where in the text the learner is, and the ways to other parts of it. */
export function ReaderDock({
  data,
  page,
  pages,
  favorite,
  onContents,
  onOpenSection,
  onReturn,
}: ReaderDockProps) {
  const insets = useSafeAreaInsets();
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { isBook, sections } = data;
  // Falls back to the first part where none is known to be open.
  const open = openSectionOf(data) ?? 0;
  // With no sections this compares 0 with -1 and is true, so the button forward is disabled.
  const isLast = open >= sections.length - 1;
  // The key is the open part, so a step mounts a fresh button whose `useSettled` begins again.
  // Without the key the old button would stay, already settled, and take the second press too.
  const next = (label: string) => (
    <Step
      key={open}
      Icon={ChevronRight}
      label={label}
      disabled={isLast}
      onPress={() => onOpenSection(open + 1)}
    />
  );

  // With 0 pages the text stays empty, so "0/0" is never shown.
  let place = <Text style={kit.meta}>{pages > 0 && fillCopy("文章 · {page}/{pages}", { page, pages })}</Text>;
  if (isBook) {
    // Part index 2 on page 3 of 12 reads as chapter 3 · 3/12; before the pages are cut, only the
    // chapter is named.
    const chapter = { chapter: open + 1, page, pages };
    place = (
      <>
        <IconButton variant="player" Icon={ListIcon} label="目录" onPress={onContents} />
        <Text style={kit.meta}>
          {pages > 0
            ? fillCopy("第 {chapter} 章 · {page}/{pages}", chapter)
            : fillCopy("第 {chapter} 章", chapter)}
        </Text>
        {next("下一章")}
      </>
    );
  } else if (sections.length > 1) {
    // Index 1 of 4 sections on page 3 of 12 gives the label "2/4 · 3/12". The first step's key has
    // a prefix because `next` uses the bare index as its key among the same siblings, where two
    // equal keys would clash.
    place = (
      <>
        <Step
          key={`before ${open}`}
          Icon={ChevronLeft}
          label="上一节"
          disabled={open <= 0}
          onPress={() => onOpenSection(open - 1)}
        />
        <View>
          <Pill
            localize={false}
            label={`${open + 1}/${sections.length}${pages > 0 ? ` · ${page}/${pages}` : ""}`}
            onPress={onContents}
          />
        </View>
        {next("下一节")}
      </>
    );
  }
  // The way back is for books and the favourite pill for other texts, so the two never stand
  // together. A bottom inset of 34 gives a margin of 34, and an inset of 0 still gives 8.
  return (
    <GlassDock style={[styles.dock, { marginBottom: Math.max(8, insets.bottom) }]}>
      <View style={styles.place}>{place}</View>
      {isBook && onReturn && (
        <IconButton variant="player" Icon={Undo} label="回到刚才的位置" onPress={onReturn} />
      )}
      {!isBook && favorite && (
        <View style={styles.favorite}>
          <Pill
            icon={<SavedMark filled={favorite.isFavorited} />}
            active={favorite.isFavorited}
            disabled={favorite.isSaving}
            label={favorite.isFavorited ? "已收藏文章" : "收藏文章"}
            // Says what a press does, and not how things are.
            aria-label={copy(favorite.isFavorited ? "取消收藏文章" : "收藏文章")}
            onPress={favorite.toggle}
          />
        </View>
      )}
    </GlassDock>
  );
}

/** Leads to the part before or after. There the same button stands: a double press is meant for one step. */
function Step(props: ComponentProps<typeof IconButton>) {
  // Presses pass by the button until `useSettled` is true. It stays enabled to the eye, so it
  // doesn't flicker at each step.
  const pointerEvents = useSettled() ? "auto" : "none";
  return (
    <View style={{ pointerEvents }}>
      <IconButton variant="player" {...props} />
    </View>
  );
}

function SavedMark({ filled }: { filled: boolean }) {
  const kit = useMobileStyles();
  // Takes the colour of the pill's own text in the same state, so that mark and label change
  // together.
  const { color } = filled ? kit.pillTextActive : kit.pillText;
  return <Bookmark size={14} color={color} fill={filled ? color : "none"} aria-hidden />;
}

const styles = StyleSheet.create({
  dock: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    gap: 8,
    minHeight: 52,
    paddingHorizontal: 12,
  },
  place: { flexDirection: "row", alignItems: "center", gap: 4 },
  favorite: { flexShrink: 1 },
});
