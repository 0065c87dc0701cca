/*
 * Turns a Markdown text into reader pages and draws them all below each other. The text becomes
 * HTML, then blocks, once when the module loads. On each render the address gives look and size,
 * from which the layout follows, and the paginator cuts the blocks to that layout.
 */
import { useLocalSearchParams } from "expo-router";
import { Marked } from "marked";
import { ScrollView, View } from "react-native";
import { WordLookup } from "@/dictionary/word-lookup";
import { ReaderPageView } from "../../../src/reader/components/reader-page-view";
import { calculateReaderPageLayout, paginateReaderBlocks } from "../../../src/reader/pages/pagination";
import { createReaderBlocks } from "../../../src/reader/pages/reader-blocks";
import { readerPagePadding } from "../../../src/reader/pages/reader-page-styles";
import { firstReaderLook, type ReaderLook, readerTypography } from "../../../src/reader/reader-look";
import { everyBlock } from "../../reading-text";

/**
 * `parse` is typed as a string or a promise; with `async: false` it returns the string at once,
 * which makes the cast hold.
 */
const [contentHtml, title] = [new Marked({ async: false }).parse(everyBlock) as string, "Ferries"];
const translationText = "渡轮九点开。\n它不等人，也不等羊。";
const section = { id: "s1", title, contentHtml, contentText: "", cues: [], translationText };
/**
 * Clears the titles on copies. Paginator and lookup map both use these copies, so a page finds the
 * same blocks it was cut from.
 */
const blocks = createReaderBlocks([section]).map((block) => ({ ...block, title: null }));
const blocksById = new Map(blocks.map((block) => [block.id, block]));

/** All pages of a text with every element, one below the other. The address sets their look and size. */
export default function Reading() {
  const params = useLocalSearchParams<{ paper?: string; type?: string; width?: string; height?: string }>();
  // What stands after the spread wins over the first look. The cast is needed because the address
  // gives plain strings.
  const look = {
    ...firstReaderLook,
    translation: "chinese",
    paper: params.paper,
    typeSize: params.type,
  } as ReaderLook;
  // Address values are text, hence `Number`. Without them a page is 390 by 660.
  const size = { width: Number(params.width ?? 390), height: Number(params.height ?? 660) };
  // The text gets the page less its padding on both sides, while the view below gets the full
  // size. Both must start from the same `size`, or pages would be cut for a different space than
  // they are drawn in.
  const layout = calculateReaderPageLayout({
    ...readerTypography(look.typeSize),
    width: size.width - 2 * readerPagePadding.paddingHorizontal,
    height: size.height - 2 * readerPagePadding.paddingVertical,
  });
  return (
    <WordLookup sourceLanguage="en" translationLanguage="zh-Hans">
      <ScrollView contentContainerStyle={{ gap: 8 }}>
        {paginateReaderBlocks(blocks, layout).map((page) => (
          <View key={page.id} testID="page">
            <ReaderPageView
              page={page}
              size={size}
              look={look}
              blocks={blocksById}
              documentId="doc_ferries"
              selected={undefined}
              onSelect={() => {}}
              onFollow={() => {}}
              onLookUp={() => {}}
            />
          </View>
        ))}
      </ScrollView>
    </WordLookup>
  );
}
