/*
 * Brings together the wallet, one page of the history and, on request, the details of one
 * operation, each from its own query. The wallet's query gates the display: until it succeeds,
 * neither prices nor history are drawn. The only state is the page number and the chosen
 * operation. Choosing one mounts its details at the end, and their layout calls `onUsage`.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { microcreditsPerCredit } from "@/server/credits/credits";
import type { MobileCreditRates } from "@/server/credits/credits-records";
import {
  creditPageSize,
  useMobileCreditHistory,
  useMobileCreditOperation,
  useMobileCreditWallet,
} from "@/server/credits/queries";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pager } from "@/ui/pager";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { CreditBalance } from "./credit-balance";
import { CreditEntries } from "./credit-entries";
import { CreditQuery } from "./credit-query";
import { OperationUsage } from "./operation-usage";

type WalletProps = {
  /**
   * Only adds a notice above the balance; no control here is disabled by it.
   */
  paused: boolean;
  /**
   * In microcredits. Either rate may be missing.
   */
  rates: MobileCreditRates;
  /** The details of a charge are to be seen: they are the last part of the screen. */
  onUsage: () => void;
};

/** Balance, prices, history, and what one charge paid for. */
export function Wallet({ paused, rates, onUsage }: WalletProps) {
  const kit = useMobileStyles();
  const [page, setPage] = useState(1);
  const [operationId, setOperationId] = useState<string | null>(null);
  const wallet = useMobileCreditWallet();
  const history = useMobileCreditHistory(page);
  // Undefined until the history has data. Rounded up: if a page held 20 entries, 41 would make 3
  // pages. The pager below also stays while `page` is above 1, so there is a way back from a page
  // that is loading or has failed.
  const last = history.data && Math.ceil(history.data.total / creditPageSize);
  const operation = useMobileCreditOperation(operationId);
  // `refetch` runs even a query that is disabled, so the check keeps a refresh from asking for an
  // operation without an id.
  useStudyRefresh(() => {
    void wallet.refetch();
    void history.refetch();
    if (operationId) void operation.refetch();
  });
  // Another id remounts the details through their `key`, and the new layout calls `onUsage`.
  function showOperation(id: string) {
    // This doesn't change `operationId` within the current call, so the comparison below is still
    // with the operation that was open before the press.
    setOperationId(id);
    // Details that are open already are not drawn anew.
    if (id === operationId) onUsage();
  }
  return (
    <CreditQuery query={wallet} loading="正在加载余额" failed="积分余额加载失败">
      {(balance) => (
        <>
          {paused && <Text style={kit.meta}>暂时无法开始新的付费任务，余额和已有学习材料不受影响。</Text>}
          <CreditBalance wallet={balance} />
          <Charging rates={rates} />
          <Surface style={styles.history}>
            <Text style={kit.cardTitle}>积分明细</Text>
            <CreditQuery query={history} loading="正在加载记录" failed="明细加载失败">
              {(entries) => <CreditEntries history={entries} onOperation={showOperation} />}
            </CreditQuery>
            {(page > 1 || (last !== undefined && last > 1)) && (
              <Pager still page={page} last={last} label={String(page)} onChange={setPage} />
            )}
          </Surface>
          {operationId && (
            <OperationUsage
              key={operationId}
              operation={operation}
              onLayout={onUsage}
              onClose={() => setOperationId(null)}
            />
          )}
        </>
      )}
    </CreditQuery>
  );
}

function Charging({ rates: { mediaMinute, documentThousandWords } }: { rates: MobileCreditRates }) {
  const kit = useMobileStyles();
  // Compared with undefined, so that a rate of 0 is shown as a price. One missing rate hides both,
  // as a single sentence names them. A rate of 2.5 times `microcreditsPerCredit` reads as 2.5.
  const known = mediaMinute !== undefined && documentThousandWords !== undefined;
  return (
    <Surface>
      <View style={styles.text}>
        <Text style={kit.cardTitle}>积分怎么扣</Text>
        <Text style={kit.meta}>
          {known
            ? fillCopy("音视频每分钟 {media} 积分，按秒计量；文档每 1,000 个原文词 {document} 积分。", {
                media: mediaMinute / microcreditsPerCredit,
                document: documentThousandWords / microcreditsPerCredit,
              })
            : "导入费率暂不可用。"}
        </Text>
        <Text style={kit.meta}>
          AI 按所选模型和实际用量结算，完成后可查看积分收据。普通查词和查看已生成结果免费。
        </Text>
      </View>
    </Surface>
  );
}

const styles = StyleSheet.create({ history: { gap: 8 }, text: { gap: 6 } });
