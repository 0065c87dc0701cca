import type { PerUser } from "./per-user";

export const services = ["baidu_netdisk", "notion", "onenote", "gmail", "google_drive"] as const;
export type Service = (typeof services)[number];

export type Connection = {
  id: string;
  accountId: string;
  displayName: string;
  /** The service has withdrawn its consent. */
  expired: boolean;
};

/** What one learner has linked. */
export type Connections = {
  linked: Partial<Record<Service, Connection>>;
  /** The second way of access. */
  mcp: Partial<Record<Service, { selected: boolean }>>;
  notionPageId: string | null;
  oneNoteSectionId: string | null;
  /** When Notion was last searched; it refuses too many searches at once. */
  notionSearches: number[];
};

export const newConnections = (): Connections => ({
  linked: {},
  mcp: {},
  notionPageId: null,
  oneNoteSectionId: null,
  notionSearches: [],
});

/** A visit to a service's consent page, known there by its state. */
type ConsentVisit = {
  state: string;
  userId: string;
  service: Service;
  mcp: boolean;
  startedAt: number;
};

export type ConnectionRecords = { accounts: PerUser<Connections>; visits: ConsentVisit[] };

/** The second learner has linked everything, so that the assistant can work there. */
export const seedConnections = (): ConnectionRecords => {
  const connection = (service: Service) => ({
    id: `connection_${service}`,
    accountId: `${service}_account`,
    displayName: "Jonas",
    expired: false,
  });
  const linked = Object.fromEntries(services.map((service) => [service, connection(service)]));
  return { accounts: { usr_second: { ...newConnections(), linked } }, visits: [] };
};
