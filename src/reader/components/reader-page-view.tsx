/*
 * Draws the fragments of one cut page, each joined to its block through `blocks`. Source passages
 * have their words turned into links on the way to the screen; a press comes back through
 * `follow`, which opens a place, a web address or the dictionary. Holding a passage goes to
 * `onSelect` instead. What is selected is owned outside, and only the line density that makes the
 * page fit is kept here.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useLookUp } from "@/dictionary/use-look-up";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { openAddress } from "@/platform/open-address";
import { type HtmlLinkPress, HtmlView } from "@/ui/html-view";
import { PressableView } from "@/ui/pressable-view";
import { readingFonts } from "@/ui/reading-fonts";
import { Text } from "@/ui/text";
import { selectsBesideLongPress } from "@/ui/text-part";
import { useThemeColors } from "@/ui/theme";
import { droppedElements } from "../pages/html-blocks";
import { bookPictureLabel, type ReaderBlock } from "../pages/reader-blocks";
import { plainLinks, type ReaderLink, readReaderLink } from "../pages/reader-links";
import { readerPagePadding, readerTagsStyles } from "../pages/reader-page-styles";
import {
  type ReaderAnchor,
  type ReaderFragment,
  type ReaderPage,
  showSamePassage,
} from "../pages/reader-pages";
import { readerLanguageLabel } from "../pages/reader-translation";
import { pressedContext, pressedPlace, wordLinks } from "../pages/word-links";
import { type ReaderLook, readerTypography } from "../reader-look";

/** A link to another place of the text. */
export type ReaderPlaceLink = Extract<ReaderLink, { kind: "cue" | "chapter" }>;

/**
 * `Block` is generic so that `onSelect` hands back the same kind of block that came in through
 * `blocks`.
 */
type ReaderPageViewProps<Block extends ReaderBlock> = {
  page: ReaderPage;
  size: { width: number; height: number };
  blocks: ReadonlyMap<string, Block>;
  documentId: string;
  look: ReaderLook;
  /** The passage that stays marked. */
  selected: ReaderFragment | undefined;
  /** A passage was held. */
  onSelect: (block: Block, passage: ReaderFragment) => void;
  onFollow: (link: ReaderPlaceLink) => void;
  /** The word at this place is about to be looked up. */
  onLookUp: (place: ReaderAnchor) => void;
};

/** One page of a text, in which every word opens its meaning. */
export function ReaderPageView<Block extends ReaderBlock>({
  page,
  size,
  blocks,
  documentId,
  look,
  selected,
  onSelect,
  onFollow,
  onLookUp,
}: ReaderPageViewProps<Block>) {
  const { colors, accents, warmPaper } = useThemeColors();
  const lookUp = useLookUp();
  const copy = useZavCopy();
  const { fontSize, lineHeight } = readerTypography(look.typeSize);
  // A factor for the line height alone; the font size stays as the learner chose it.
  const [density, setDensity] = useState(1);
  const typography = { fontSize, lineHeight: lineHeight * density };

  /** Devices have fonts of their own, and bolder ones for who asks: lines that they add find room between the others. */
  const fit = (_: number, height: number) => {
    // Tightens at most once, because the new height reports here again and density is then no
    // longer 1. A page of 700 with content of 720 gets 700 / 720 - 0.02, about 0.95; content of
    // 1000 would need 0.68 and stops at 0.8, and the rest is scrolled to.
    if (density === 1 && height > size.height) setDensity(Math.max(0.8, size.height / height - 0.02));
  };

  // `html` must be the very string that was drawn, word links included, since the press reports
  // its `index` from that view.
  const follow = (html: string, block: Block, fragment: ReaderFragment): HtmlLinkPress => {
    return ({ href, x, y, index }) => {
      const link = readReaderLink(href);
      if (link?.kind === "cue" || link?.kind === "chapter") return onFollow(link);
      if (link?.kind === "web")
        openAddress(link.address).catch(() => showAlert({ title: copy("无法打开链接"), buttons: [] }));
      // Words are looked up in source passages only; a word link in a translation does nothing,
      // nor does an address that `readReaderLink` can't read.
      if (link?.kind !== "word" || fragment.kind !== "html") return;
      const { ebookLocator, sectionId } = block;
      // In a book the link's own `cfi` is the more exact place, and the block's stands in where it
      // has none. Other texts are named by their section.
      const source = ebookLocator
        ? { documentId, ebookLocator: { ...ebookLocator, cfi: link.cfi ?? ebookLocator.cfi } }
        : { documentId, documentSectionId: sectionId };
      // One place serves both calls, so the spot reported through `onLookUp` and the sentence sent
      // to the dictionary belong to the same press. The report goes first, before the look-up
      // begins.
      const place = pressedPlace(fragment, html, index);
      onLookUp(place);
      lookUp({ word: link.word, sentence: pressedContext(fragment, link.word, place), x, y, source });
    };
  };

  /** A picture has no words to keep. */
  const selectOf = (fragment: ReaderFragment, block: Block) =>
    fragment.text ? () => onSelect(block, fragment) : undefined;
  // Gives assistive technology an activate action that selects the passage, as holding does for a
  // finger.
  const passageButton = (select: (() => void) | undefined) => ({
    accessibilityHint: copy("长按可选择当前段落，轻点单词查词"),
    accessibilityActions: [{ name: "activate", label: copy("选择段落") }],
    onAccessibilityAction: select,
  });
  // Shared by source and translation. Only source fragments carry a `tableScale`; a translation
  // passes undefined.
  const drawHtml = (
    html: string,
    block: Block,
    fragment: ReaderFragment,
    style: object,
    language?: string,
  ) => (
    <HtmlView
      html={html}
      dropped={droppedElements}
      textStyle={{ color: colors.foreground, ...style }}
      tagStyles={readerTagsStyles(
        typography,
        size.height,
        colors,
        fragment.kind === "html" ? fragment.tableScale : undefined,
      )}
      plainLinks={plainLinks}
      language={language}
      onLinkPress={follow(html, block, fragment)}
      onLongPress={selectOf(fragment, block)}
    />
  );
  const drawFragment = (fragment: ReaderFragment, block: Block) => {
    // Word links are added at drawing time, so `fragment.html` itself stays without them for
    // whoever receives the fragment. A picture gets its label in the interface language instead.
    if (fragment.kind === "html")
      return drawHtml(
        // A book's pictures have no words, but a name of ours.
        block.isImage
          ? fragment.html.replace(bookPictureLabel, copy(bookPictureLabel))
          : wordLinks(fragment.html),
        block,
        fragment,
        { ...typography, fontFamily: readingFonts.serif },
        "en",
      );
    if (fragment.kind === "title") return <Text localize={false}>{fragment.text}</Text>;
    // A translation's base text is 15 on 24 at every type size, and density doesn't touch it.
    const style = { color: colors.mutedForeground, fontSize: 15, lineHeight: 24 };
    return (
      <View style={styles.translation}>
        <Text size="xs" tone="primary">
          {readerLanguageLabel(look.translation)}
        </Text>
        {fragment.html ? (
          drawHtml(fragment.html, block, fragment, style)
        ) : (
          <Text localize={false} selectable={selectsBesideLongPress} style={style}>
            {fragment.text}
          </Text>
        )}
      </View>
    );
  };

  return (
    <ScrollView
      onContentSizeChange={fit}
      // What does not fit after all can still be reached.
      nestedScrollEnabled
      alwaysBounceVertical={false}
      showsVerticalScrollIndicator={false}
      style={[size, { backgroundColor: look.paper === "warm" ? warmPaper : colors.background }]}
      contentContainerStyle={styles.page}
    >
      {page.fragments.map((fragment) => {
        // A fragment whose block isn't in the map is left out, and the others still show.
        const block = blocks.get(fragment.blockId);
        if (!block) return null;
        const isMarked = selected && showSamePassage(fragment, selected);
        const select = selectOf(fragment, block);
        // A plain translation is one element for a screen reader. The others set `accessible` to
        // false, since grouping would hide the links inside them.
        return (
          <PressableView
            key={fragment.id}
            testID={fragment.kind === "html" ? sourceName(fragment) : undefined}
            onLongPress={select}
            style={isMarked && { backgroundColor: accents.accentSurface }}
            {...(isPlain(fragment) ? passageButton(select) : { accessible: false })}
          >
            {drawFragment(fragment, block)}
          </PressableView>
        );
      })}
    </ScrollView>
  );
}

/** Without words or links of its own, the passage itself is what can be pressed. */
const isPlain = (fragment: ReaderFragment) => fragment.kind === "translation" && !fragment.html;

/**
 * Block "b7", fragment 0, from 0 to 120 gives "reader-source:b7:0:0:120", so parts of one block on
 * different pages have different names.
 */
const sourceName = ({ blockId, source }: Extract<ReaderFragment, { kind: "html" }>) =>
  `reader-source:${blockId}:${source.fragmentIndex}:${source.start}:${source.end}`;

/**
 * Padding and gaps belong to the content height that `fit` compares with the page, so larger
 * values here make the lines tighten sooner.
 */
const styles = StyleSheet.create({
  page: { ...readerPagePadding, gap: 4 },
  translation: { gap: 4, marginBottom: 12 },
});
