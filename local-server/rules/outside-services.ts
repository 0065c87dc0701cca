import { randomUUID } from "node:crypto";
import { type Connections, newConnections, type Service } from "../records/connections";
import { recordsOf } from "../records/per-user";
import type { LearnerContext } from "../trpc";

/** Consent pages are opened over https only. No server has this name: flows lead the address to `/connect/`. */
const consentOrigin = "https://connect.brimvex.invalid";
const visitLasts = 600_000;

export const connectionsOf = ({ world, user }: Pick<LearnerContext, "world" | "user">): Connections =>
  recordsOf(world.connections.accounts, user.id, newConnections);

export function beginConsent({ world, user, now }: LearnerContext, service: Service, mcp = false) {
  const state = randomUUID();
  world.connections.visits.push({ state, userId: user.id, service, mcp, startedAt: now() });
  return { authorizeUrl: `${consentOrigin}/${service}?${new URLSearchParams({ state })}` };
}

/** Ends a visit to a consent page. Each state counts once, and not for ever. */
export function endConsent(
  { world, now }: Pick<LearnerContext, "world" | "now">,
  state: string,
  allowed: boolean,
) {
  const { visits, accounts } = world.connections;
  const visit = visits.find((known) => known.state === state);
  world.connections.visits = visits.filter((known) => known !== visit);
  if (!visit || now() - visit.startedAt > visitLasts) return "expired";
  if (!allowed) return "refused";
  const own = recordsOf(accounts, visit.userId, newConnections);
  const { service } = visit;
  if (visit.mcp) own.mcp[service] = { selected: false };
  else
    own.linked[service] = {
      id: `connection_${randomUUID()}`,
      accountId: `${service}_account`,
      displayName: service === "gmail" ? "learner@mail.example" : "林晓",
      expired: false,
    };
  return "connected";
}

/** What the learner keeps at these services. */
export const notionPages = [
  "Reading list",
  "English notes",
  "Travel plans",
  "Recipes",
  "Words I like",
  "Letters",
  "",
]
  .map((title, index) => ({ id: `0b9f1f52-9d0b-4a55-8f0c-00000000000${index + 1}`, title }))
  .map((page) => ({ ...page, url: `https://www.notion.so/${page.id}` }));

export const oneNoteBooks = [
  { id: "book-1", displayName: "English", sections: ["Vocabulary", "Grammar", "Episodes"] },
  { id: "book-2", displayName: "Home", sections: ["Kitchen", "Garden"] },
].map(({ sections, ...book }) => ({
  ...book,
  sections: sections.map((displayName, index) => ({ id: `${book.id}-${index + 1}`, displayName })),
}));

/** One page of a list whose cursor is the place where the next one begins. */
export function cursorPage<Item>(items: Item[], cursor: string | undefined, size: number) {
  const start = Number(cursor ?? 0);
  const next = start + size;
  return { items: items.slice(start, next), nextCursor: next < items.length ? String(next) : undefined };
}
