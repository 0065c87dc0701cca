/*
 * Lists one page of the credit history, or a single line of text when the page is empty. The
 * wording of an entry is decided in `credit-history` and that of its amount in `credit-amounts`;
 * here they are translated and joined. A press on an entry's button only hands an operation's id
 * to the caller, which has to show the details.
 */
import { StyleSheet, View } from "react-native";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileCreditHistory } from "@/server/credits/credits-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { creditsText, signedText } from "../credit-amounts";
import { type CreditEntry, entryDescription, entryLabels } from "../credit-history";

type Props = {
  /**
   * Paging is left to the caller: only `list` is read from this record.
   */
  history: MobileCreditHistory;
  /**
   * Gets the `operationId` of an entry, not the entry's own `id`.
   */
  onOperation: (id: string) => void;
};

/** One page of the history. */
export function CreditEntries({ history: { list }, onOperation }: Props) {
  const kit = useMobileStyles();
  return (
    <>
      {list.length === 0 && <Text style={kit.meta}>暂无积分记录。</Text>}
      {list.map((entry) => (
        <Entry key={entry.id} entry={entry} onOperation={onOperation} />
      ))}
    </>
  );
}

function Entry({ entry, onOperation }: { entry: CreditEntry; onOperation: Props["onOperation"] }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { colors } = useThemeColors();
  // `expiresAt` is shown for daily claims only, so an entry of another grant type shows no date
  // even if it has one. Without an `operationId` there is no button.
  const { balanceDelta, createdAt, expiresAt, grantType, operationId, reason } = entry;
  // Not every entry has a known description. One without it shows the `reason` of the record as it
  // stands, not passed through `copy`.
  const known = entryDescription(entry, creditsText(balanceDelta, language));
  const description = known ? copy(known) : reason;
  // Labels A and B, for example, give "A · B · " followed by the signed amount.
  const title = [...entryLabels(entry).map((label) => copy(label)), signedText(balanceDelta, language)].join(
    " · ",
  );
  return (
    <View style={[styles.entry, { borderColor: colors.border }]}>
      <Text localize={false} size="sm" style={styles.figures}>
        {title}
      </Text>
      <Text localize={false} style={kit.meta}>
        {`${description} · ${momentText(createdAt, language)}`}
      </Text>
      {grantType === "daily_claim" && expiresAt && (
        <Text localize={false} style={kit.meta}>
          {`${copy("有效期至")} · ${momentText(expiresAt, language)}`}
        </Text>
      )}
      {operationId && <Pill label="用量详情" onPress={() => onOperation(operationId)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  entry: { gap: 5, paddingVertical: 10, borderTopWidth: StyleSheet.hairlineWidth },
  figures: { fontVariant: ["tabular-nums"], fontWeight: "600" },
});
