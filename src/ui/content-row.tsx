import type { Href } from "expo-router";
import type { ReactNode } from "react";
import { View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileContentItem } from "@/model/content-item";
import { ContentCover } from "./content-cover";
import { ContentHistory } from "./content-history";
import { contentIcon } from "./content-icons";
import { ContentItemMetadata } from "./content-metadata";
import { useMobileStyles } from "./kit-styles";
import { PressableLink } from "./pressable-link";
import { Text } from "./text";

type ContentRowProps = {
  item: MobileContentItem;
  href?: Href;
  /** Chinese copy for what a press does; gives way to an accessory. */
  action?: string;
  /** Stands at the end, outside of the link. */
  accessory?: ReactNode;
  /** Runs before the link opens. */
  onOpen?: () => void;
  titleLines?: number;
  /** What the item is about, in up to two lines. */
  about?: string;
  /** False where something about the item follows, which then ends with the line. */
  ruled?: boolean;
};

/** An item of material in a list. */
export function ContentRow({
  item,
  href,
  action,
  accessory,
  onOpen,
  titleLines = 1,
  about,
  ruled = true,
}: ContentRowProps) {
  const styles = useMobileStyles();
  const copy = useZavCopy();
  const content = (
    <>
      <ContentCover image={item.image} Icon={contentIcon(item)} iconSize={22} style={styles.rowImage} />
      <View style={styles.rowCopy}>
        <Text numberOfLines={titleLines} localize={item.untitled ?? false} style={styles.rowTitle}>
          {item.title}
        </Text>
        <ContentItemMetadata item={item} />
        {about && (
          <Text numberOfLines={2} localize={false} style={styles.meta}>
            {about}
          </Text>
        )}
        <ContentHistory item={item} />
      </View>
      {action && !accessory && (
        <Text localize={false} style={styles.meta}>
          {copy(action)} →
        </Text>
      )}
    </>
  );
  return (
    <View style={[styles.row, !ruled && { borderBottomWidth: 0 }]}>
      {href ? (
        <PressableLink href={href} onPress={onOpen} style={styles.rowMain}>
          {content}
        </PressableLink>
      ) : (
        <View style={styles.rowMain}>{content}</View>
      )}
      {accessory}
    </View>
  );
}
