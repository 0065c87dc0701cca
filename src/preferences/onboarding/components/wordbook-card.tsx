/*
 * Shows the recommended and the chosen wordbook and opens a list to choose another or none. The
 * choice itself belongs to the caller: a press reports a key, and the card shows it once it comes
 * back as chosen. Only whether the list is open is kept here.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { localizedWordbookCopy } from "@/model/wordbook-copy";
import type { WordbookKey } from "@/model/wordbooks";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { PlacementBook, PlacementBooks } from "../placement-rules";

type WordbookCardProps = {
  offer: PlacementBooks;
  recommended: PlacementBook | undefined;
  chosen: WordbookKey | null;
  busy: boolean;
  onChoose: (key: WordbookKey | null) => void;
};

export function WordbookCard({ offer, recommended, chosen, busy, onChoose }: WordbookCardProps) {
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  const [open, setOpen] = useState(false);
  // Falls back to the label in the offer when there is no localized copy for the book.
  const nameOf = ({ key, label }: PlacementBook) => localizedWordbookCopy(key, language)?.label ?? label;
  // Undefined for null and also for a key that isn't on offer. Both show the text for no wordbook,
  // but the "none" pill is active for null alone.
  const book = offer.books.find(({ key }) => key === chosen);
  // Closes the list on any choice, including null for none, before telling the caller.
  const choose = (key: WordbookKey | null) => {
    setOpen(false);
    onChoose(key);
  };
  return (
    <Surface>
      <Text style={kit.cardTitle}>学习词书</Text>
      {recommended && (
        <Text style={kit.meta}>{fillCopy("推荐 · {book}", { book: nameOf(recommended) })}</Text>
      )}
      <Text localize={!book}>{book ? nameOf(book) : "暂不选择词书"}</Text>
      <Pill label={open ? "收起词书" : "选择词书"} disabled={busy} onPress={() => setOpen(!open)} />
      {open && (
        <View style={styles.books}>
          {offer.books.map((one) => (
            <Pill
              key={one.key}
              label={`${nameOf(one)} · ${numberText(one.total, language)}`}
              localize={false}
              active={one.key === chosen}
              disabled={busy}
              onPress={() => choose(one.key)}
            />
          ))}
          <Pill label="暂不选择" active={chosen === null} disabled={busy} onPress={() => choose(null)} />
        </View>
      )}
    </Surface>
  );
}

const styles = StyleSheet.create({
  books: { flexDirection: "row", flexWrap: "wrap", columnGap: 8, rowGap: 14 },
});
