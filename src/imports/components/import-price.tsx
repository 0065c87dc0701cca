import { fillCopy } from "@/i18n/fill-copy";
import { microcreditsPerCredit } from "@/server/credits/credits";
import { useMobileCreditRates, useMobileCreditWallet } from "@/server/credits/queries";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";

/** An ordinary novel, in thousands of words. */
const wordsOfBook = 60;

type ImportPriceProps = { kind: "media" | "book" | "article" };

/** What an import will cost, as far as that is known before the server has measured the file, and what there is. */
export function ImportPrice({ kind }: ImportPriceProps) {
  const kit = useMobileStyles();
  const { data: rates } = useMobileCreditRates();
  const { data: wallet } = useMobileCreditWallet();
  const price = kind === "media" ? rates?.mediaMinute : rates?.documentThousandWords;
  if (!price || !wallet) return null;
  const credits = (amount: number) => Math.floor((amount * 100) / microcreditsPerCredit) / 100;
  const values = {
    price: credits(price),
    book: credits(price * wordsOfBook),
    available: credits(wallet.available),
  };
  const copy = {
    media: "每分钟 {price} 积分，你有 {available} 积分。",
    book: "每 1,000 词 {price} 积分，一本普通的书约 {book} 积分，你有 {available} 积分。",
    article: "每 1,000 词 {price} 积分，你有 {available} 积分。",
  };
  return <Text style={kit.meta}>{fillCopy(copy[kind], values)}</Text>;
}
