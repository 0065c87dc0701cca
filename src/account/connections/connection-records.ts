import { z } from "zod";
import { listOf } from "@/model/list-of";

export const connectionProviders = ["baidu_netdisk", "notion", "onenote", "gmail", "google_drive"] as const;
export type ConnectionProvider = (typeof connectionProviders)[number];

export const providerTitles: Record<ConnectionProvider, string> = {
  baidu_netdisk: "百度网盘",
  notion: "Notion",
  onenote: "OneNote",
  gmail: "Gmail",
  google_drive: "Google Drive",
};

const flag = z.boolean().optional().catch(undefined);
const text = z.string().nullish().catch(undefined);

const providerSchema = z.looseObject({
  provider: z.enum(connectionProviders),
  configured: flag,
  connected: z.boolean(),
  connection: z
    .looseObject({ id: z.string(), displayName: text, accountId: text })
    .nullish()
    .catch(undefined),
  /** The assistant may work in this service. */
  zavAvailable: flag,
  zavUnavailableReason: text,
  /** The provider's own interface for assistants, as a second way of access. */
  mcp: z
    .looseObject({
      available: z.boolean(),
      authorized: z.boolean(),
      selected: z.boolean(),
      enabled: z.boolean(),
      unavailableReason: text,
    })
    .optional()
    .catch(undefined),
});
export type StorageConnectionProvider = z.infer<typeof providerSchema>;

export const connectionListingSchema = z.looseObject({
  providers: listOf(providerSchema),
  notionConfigured: flag,
  onenoteConfigured: flag,
  googleWorkspaceConfigured: flag,
});
export type StorageConnectionListing = z.infer<typeof connectionListingSchema>;

/** Whether the server can authorize this provider at all. */
export function isProviderConfigured(listing: StorageConnectionListing, provider: ConnectionProvider) {
  const own = listing.providers.find((row) => row.provider === provider)?.configured;
  if (own !== undefined) return own;
  if (provider === "baidu_netdisk") return true;
  if (provider === "notion") return listing.notionConfigured === true;
  return (provider === "onenote" ? listing.onenoteConfigured : listing.googleWorkspaceConfigured) === true;
}

/** What these providers hand over is so much that the learner agrees to it first. */
const consentProviders = ["baidu_netdisk", "gmail", "google_drive"] as const;
export type ConsentProvider = (typeof consentProviders)[number];

export const requiresConnectorConsent = (provider: ConnectionProvider): provider is ConsentProvider =>
  consentProviders.some((known) => known === provider);

const mcpReasons: Record<string, string> = {
  not_authorized: "尚未授权新接入方式。",
  reauthorization_required: "新授权已失效，请重新授权。",
  account_changed: "账号或授权已更改，请为当前账号重新授权。",
  identity_unverified: "暂时无法确认授权属于同一账号或工作区，现有连接继续可用。",
  capability_unverified: "此服务的 MCP 操作尚未通过兼容性验证，继续使用现有连接。",
};

/** Why the second way of access is not in use, or that it is. */
export function mcpState({ enabled, unavailableReason }: NonNullable<StorageConnectionProvider["mcp"]>) {
  if (unavailableReason) return mcpReasons[unavailableReason] ?? "新接入方式暂不可用，继续使用现有连接。";
  return enabled ? "已启用新接入方式。" : "授权已就绪，尚未启用。";
}
