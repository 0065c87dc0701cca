/*
 * Draws one item as a card of fixed width: cover on top, then title, metadata and learning
 * history. The content is built once and then put into either a link or a plain view, so both
 * forms look the same.
 */
import type { Href } from "expo-router";
import { View } from "react-native";
import type { MobileContentItem } from "@/model/content-item";
import { ContentCover } from "./content-cover";
import { ContentHistory } from "./content-history";
import { contentKindIcons } from "./content-icons";
import { ContentItemMetadata } from "./content-metadata";
import { useMobileStyles } from "./kit-styles";
import { PressableLink } from "./pressable-link";
import { Text } from "./text";

type ContentCardProps = {
  item: MobileContentItem;
  /** Makes the whole card a link. */
  href?: Href;
  width?: number;
  /** Runs before the link opens. */
  onOpen?: () => void;
};

/** An item of material in a rail or a grid. */
export function ContentCard({ item, href, width = 240, onOpen }: ContentCardProps) {
  const styles = useMobileStyles();
  // The width stands after the shared card style and so wins over any width set there.
  const style = [styles.recommendationCard, { width }];
  const content = (
    <>
      <ContentCover
        image={item.image}
        Icon={contentKindIcons[item.kind]}
        iconSize={28}
        style={styles.recommendationImage}
      />
      <View style={styles.recommendationBody}>
        <Text numberOfLines={2} localize={item.untitled ?? false} style={styles.cardTitle}>
          {item.title}
        </Text>
        <ContentItemMetadata item={item} />
        <ContentHistory item={item} />
      </View>
    </>
  );
  // Without an href there is nothing to press, and onOpen is never called.
  if (!href) return <View style={style}>{content}</View>;
  return (
    <PressableLink href={href} onPress={onOpen} style={style}>
      {content}
    </PressableLink>
  );
}
