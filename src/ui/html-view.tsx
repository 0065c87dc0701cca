import { Fragment, type ReactNode } from "react";
import { ScrollView, StyleSheet, Text, type TextStyle, View, type ViewStyle } from "react-native";
import {
  continuedItem,
  elementsWithin,
  type HtmlContent,
  type HtmlElement,
  type HtmlLook,
  placeOf,
  readHtml,
} from "./html-content";
import { HtmlPicture } from "./html-picture";
import { selectsBesideLongPress, TextPart } from "./text-part";

export type HtmlStyle = TextStyle & ViewStyle;

export type HtmlLinkPress = (link: {
  href: string;
  /** Where in the window it was pressed, unless a screen reader did it. */
  x?: number;
  y?: number;
  /** Which of the links of the HTML it is. */
  index: number;
}) => void;

export type HtmlViewProps = {
  html: string;
  /** Running text. */
  textStyle: TextStyle;
  /** Single elements. What concerns text holds for everything within them. */
  tagStyles: Record<string, HtmlStyle | undefined>;
  /** Elements that are left out with all that they hold. */
  dropped: ReadonlySet<string>;
  /** Nothing in the text acts but a link, and a link does only this. */
  onLinkPress: HtmlLinkPress;
  onLongPress?: () => void;
  /** Links that look like the text around them. */
  plainLinks?: RegExp;
  /** How wide a table of so many columns is drawn. A table that is wider than the text scrolls sideways. */
  tableWidth?: (columns: number) => number;
  /** The language of the text, for the voice that reads it. */
  language?: string;
};

const textKeys = new Set(
  "color fontFamily fontSize fontStyle fontWeight letterSpacing lineHeight textAlign textDecorationLine textTransform".split(
    " ",
  ),
);

function splitStyle(style: HtmlStyle = {}): { text: TextStyle; box: ViewStyle } {
  const entries = Object.entries(style);
  return {
    text: Object.fromEntries(entries.filter(([key]) => textKeys.has(key))),
    box: Object.fromEntries(entries.filter(([key]) => !textKeys.has(key))),
  };
}

const rows = new Set(["tr"]);
const cells = new Set(["td", "th"]);
const alignments: Record<string, TextStyle["textAlign"]> = { center: "center", right: "right" };
const columnsOf = (cell: HtmlElement) => Math.max(1, Number.parseInt(cell.attribs.colspan ?? "", 10) || 1);

/** HTML as native text: words can be pressed one by one, and nothing in it can run. */
export function HtmlView({
  html,
  textStyle,
  tagStyles,
  dropped,
  onLinkPress,
  onLongPress,
  plainLinks,
  tableWidth,
  language,
}: HtmlViewProps) {
  const look: HtmlLook = { tagStyles: inlineStyles(tagStyles), dropped, plainLinks };
  const contentOf = readHtml(html, look);

  const drawText = (content: Extract<HtmlContent, { runs: object }>, style: TextStyle) => (
    <Text
      selectable={selectsBesideLongPress || !onLongPress}
      lang={language}
      accessibilityLanguage={language}
      style={style}
      // Or its long press would make the whole paragraph one link, and the words in it unreachable.
      accessibilityRole="text"
      onLongPress={onLongPress}
    >
      {content.runs.map(({ text, style: runStyle, href, linkIndex = 0, at: key }) => {
        if (!href) return runStyle ? <TextPart key={key} text={text} style={runStyle} /> : text;
        return (
          <TextPart
            key={key}
            selectable
            role={plainLinks?.test(href) ? "button" : "link"}
            text={text}
            style={runStyle}
            onPress={({ x, y }) => onLinkPress({ href, x, y, index: linkIndex })}
            onLongPress={onLongPress}
          />
        );
      })}
    </Text>
  );

  const drawContent = (parent: HtmlElement | undefined, style: TextStyle): ReactNode =>
    contentOf(parent).map((content) => (
      <Fragment key={content.at}>
        {"runs" in content ? drawText(content, style) : drawElement(content.element, style)}
      </Fragment>
    ));

  const drawList = (list: HtmlElement, style: TextStyle) => {
    const items = elementsWithin(list, new Set(["li"]));
    // Old pages move a text in by a bare list.
    if (items.length === 0) return drawContent(list, style);
    const first = Number.parseInt(list.attribs.start ?? "", 10) || 1;
    const { text, box } = splitStyle(tagStyles.li);
    const itemStyle = { ...style, ...text };
    return items.map((item, index) => (
      <View key={placeOf(item)} style={[styles.item, box]}>
        <Text lang={language} style={[itemStyle, styles.marker]}>
          {continuedItem in item.attribs ? "" : list.name === "ol" ? `${first + index}.` : "•"}
        </Text>
        <View style={styles.itemText}>{drawContent(item, itemStyle)}</View>
      </View>
    ));
  };

  const drawTable = (table: HtmlElement, style: TextStyle) => {
    const lines = elementsWithin(table, rows).map((row) => ({ row, columns: elementsWithin(row, cells) }));
    const columns = Math.max(
      1,
      ...lines.map((line) => line.columns.reduce((sum, cell) => sum + columnsOf(cell), 0)),
    );
    const shares = elementsWithin(table, new Set(["col"])).map(({ attribs }) =>
      Number.parseFloat(attribs.width ?? ""),
    );
    const shareOf = (cell: HtmlElement, index: number) => shares[index] || columnsOf(cell);
    const drawn = lines.map(({ row, columns: inRow }) => (
      <View key={placeOf(row)} style={[styles.row, splitStyle(tagStyles[row.name]).box]}>
        {inRow.map((cell, index) => {
          const { text, box } = splitStyle({
            ...tagStyles[cell.name],
            textAlign: alignments[cell.attribs.align ?? ""],
          });
          return (
            <View key={placeOf(cell)} style={[styles.cell, box, { flex: shareOf(cell, index) }]}>
              {drawContent(cell, { ...style, ...text })}
            </View>
          );
        })}
      </View>
    ));
    const captions = elementsWithin(table, new Set(["caption"])).map((caption) =>
      drawElement(caption, style),
    );
    const width = tableWidth?.(columns);
    return (
      <>
        {captions}
        {width ? (
          <ScrollView horizontal>
            <View style={{ width }}>{drawn}</View>
          </ScrollView>
        ) : (
          drawn
        )}
      </>
    );
  };

  const drawElement = (element: HtmlElement, outer: TextStyle): ReactNode => {
    const { name } = element;
    const { text, box } = splitStyle(tagStyles[name]);
    const style = { ...outer, ...text };
    if (name === "img")
      return <HtmlPicture uri={element.attribs.src} label={element.attribs.alt} style={box} />;
    return (
      <View key={name} style={box}>
        {name === "ul" || name === "ol"
          ? drawList(element, style)
          : name === "table"
            ? drawTable(element, style)
            : drawContent(element, style)}
      </View>
    );
  };
  // It names a weight for the reason that "text-base" does.
  return <View>{drawContent(undefined, { fontWeight: "400", ...textStyle })}</View>;
}

/** What browsers give these elements by themselves. */
const usualStyles: Record<string, TextStyle> = {
  b: { fontWeight: "700" },
  cite: { fontStyle: "italic" },
  del: { textDecorationLine: "line-through" },
  em: { fontStyle: "italic" },
  i: { fontStyle: "italic" },
  ins: { textDecorationLine: "underline" },
  s: { textDecorationLine: "line-through" },
  strong: { fontWeight: "700" },
  u: { textDecorationLine: "underline" },
};
const inlineStyles = (tagStyles: HtmlViewProps["tagStyles"]) => ({ ...usualStyles, ...tagStyles });

const styles = StyleSheet.create({
  cell: { padding: 6 },
  item: { flexDirection: "row" },
  itemText: { flex: 1 },
  marker: { minWidth: 28, paddingRight: 8, textAlign: "right" },
  row: { flexDirection: "row" },
});
