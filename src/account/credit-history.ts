import { fillCopy } from "@/i18n/fill-copy";
import type { MobileCreditHistory } from "@/server/credits/credits-records";

export type CreditEntry = MobileCreditHistory["list"][number];

/** The server may know more kinds than this app: those have no label. */
type Labels = Readonly<Record<string, string | undefined>>;

const kindLabels: Labels = {
  issue: "发放",
  consume: "使用",
  expire: "到期失效",
  reverse: "冲正",
  forfeit: "放弃",
};

const sourceLabels: Labels = {
  membership: "会员积分",
  purchase: "购买积分",
  gift: "赠送积分",
  debt: "超额扣费",
};

export const operationStatusLabels: Labels = {
  quoted: "待确认",
  reserved: "历史预留",
  running: "进行中",
  failed: "失败",
  cancelled: "已取消",
  settled: "已结算",
  released: "已释放",
  expired: "已过期",
};

/** What happened to which credits. */
export const entryLabels = ({ kind, grantType, source }: CreditEntry) =>
  [kindLabels[kind], grantType === "daily_claim" ? "每日领取" : sourceLabels[source]].flatMap(
    (label) => label ?? [],
  );

/** The app's own words for an entry, with the credits of a claim written as `credits`; none where only the server knows. */
export function entryDescription({ kind, grantType, source }: CreditEntry, credits: string) {
  if (grantType === "daily_claim" && kind === "issue")
    return fillCopy("每日领取 {credits} 积分", { credits });
  if (grantType === "daily_claim" && kind === "expire") return "每日领取积分到期失效";
  if (kind === "issue" && source === "membership") return "会员积分发放";
  return kind === "expire" ? "会员积分到期失效" : undefined;
}
