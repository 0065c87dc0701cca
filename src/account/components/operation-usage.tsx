/*
 * Shows the label, status, settled amount and rate version of one credit operation. The query
 * belongs to the parent and comes in as a prop, so no request is set up here. CreditQuery receives
 * it with the texts for loading and failure, and the function below it lays out the record.
 */
import type { UseQueryResult } from "@tanstack/react-query";
import { StyleSheet, View } from "react-native";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { MobileCreditOperation } from "@/server/credits/credits-records";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { exactText } from "../credit-amounts";
import { operationStatusLabels } from "../credit-history";
import { CreditQuery } from "./credit-query";

type Props = {
  operation: UseQueryResult<MobileCreditOperation>;
  /**
   * Handed to the card, so it runs again whenever the layout of the card changes, for example when
   * the figures arrive and make it taller. The parent has to cope with repeated calls.
   */
  onLayout: () => void;
  onClose: () => void;
};

/** What one charge of the history paid for. */
export function OperationUsage({ operation, onLayout, onClose }: Props) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // Empty parts are dropped before the join, so a missing label or status text leaves no stray
  // separator. The lines are put together from texts that went through copy already, which is why
  // they are not localized again.
  return (
    <Surface onLayout={onLayout}>
      <View style={styles.top}>
        <Text style={[kit.cardTitle, styles.title]}>用量详情</Text>
        <Pill label="收起详情" onPress={onClose} />
      </View>
      <CreditQuery query={operation} loading="正在加载用量" failed="用量加载失败">
        {({ label, status, settledAmount, rates }) => (
          <View style={styles.lines}>
            <Text localize={false} size="sm">
              {[label, copy(operationStatusLabels[status] ?? "")].filter(Boolean).join(" · ")}
            </Text>
            <Text
              localize={false}
              size="sm"
            >{`${copy("实际扣除积分")} ${exactText(settledAmount, language)}`}</Text>
            <Text localize={false} style={kit.meta}>{`${copy("费率版本")} ${rates.version}`}</Text>
          </View>
        )}
      </CreditQuery>
    </Surface>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 12 },
  title: { flexShrink: 1 },
  lines: { gap: 5 },
});
