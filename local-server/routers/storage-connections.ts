/*
 * Manages a learner's links with outside services: consent, status, disconnecting, and the default
 * place for notes in two of them. Two records are kept per service, the link itself and a separate
 * authorization for MCP, and each can be there without the other being touched. Most procedures
 * read or change the object that `connectionsOf` returns, so a change is made by assigning to it.
 * A missing or expired link is answered as a status by the queries that check it, while mutations
 * throw.
 */
import { z } from "zod";
import { type Service, services } from "../records/connections";
import {
  beginConsent,
  connectionsOf,
  cursorPage,
  notionPages,
  oneNoteBooks,
} from "../rules/outside-services";
import { type LearnerContext, protectedProcedure, refusal, router } from "../trpc";
import { driveProcedures } from "./storage-connections-drive";
import { zavDriveProcedures } from "./storage-connections-zav";

const providerInput = z.object({ provider: z.enum(services) });
/**
 * OneNote is the one service never shown as available for MCP.
 */
const hasMcp = (service: Service) => service !== "onenote";

function providerRow(context: LearnerContext, provider: Service) {
  // An expired link still counts as connected, so the client can show the account and ask for a
  // new consent; it is only `zavAvailable` that turns false. `selected` and `enabled` carry the
  // same value, and both are false without an authorization.
  const { linked, mcp } = connectionsOf(context);
  const connection = linked[provider];
  const authorization = mcp[provider];
  return {
    provider,
    configured: true,
    connected: connection !== undefined,
    connection: connection ?? null,
    zavAvailable: connection !== undefined && !connection.expired,
    zavUnavailableReason: connection?.expired ? "reauthorization_required" : undefined,
    mcp: {
      available: hasMcp(provider) && connection !== undefined,
      authorized: authorization !== undefined,
      selected: authorization?.selected ?? false,
      enabled: authorization?.selected ?? false,
      unavailableReason: authorization ? undefined : "not_authorized",
    },
  };
}

/** Too many searches within ten seconds. */
function limitSearches(context: LearnerContext) {
  const own = connectionsOf(context);
  // Times older than ten seconds are dropped and the present call is added before counting. Twenty
  // calls in the window pass and the 21st is refused; refused calls are counted too, so going on
  // at that pace keeps the limit in force.
  own.notionSearches = [...own.notionSearches.filter((at) => at > context.now() - 10_000), context.now()];
  return own.notionSearches.length > 20;
}

/** Outside services that an account is linked with; this server plays them all. */
export const storageConnectionsRouter = router({
  ...driveProcedures,
  ...zavDriveProcedures,

  listMine: protectedProcedure.query(({ ctx }) => ({
    providers: services.map((provider) => providerRow(ctx, provider)),
    notionConfigured: true,
    onenoteConfigured: true,
    googleWorkspaceConfigured: true,
  })),

  startBaiduAuthorization: protectedProcedure.mutation(({ ctx }) => beginConsent(ctx, "baidu_netdisk")),
  startNotionAuthorization: protectedProcedure.mutation(({ ctx }) => beginConsent(ctx, "notion")),
  startOneNoteAuthorization: protectedProcedure.mutation(({ ctx }) => beginConsent(ctx, "onenote")),
  startGoogleWorkspaceAuthorization: protectedProcedure
    .input(z.object({ provider: z.enum(["gmail", "google_drive"]) }))
    .mutation(({ ctx, input }) => beginConsent(ctx, input.provider)),
  startMcpAuthorization: protectedProcedure
    .input(providerInput)
    .mutation(({ ctx, input }) => beginConsent(ctx, input.provider, true)),

  disconnectMine: protectedProcedure.input(providerInput).mutation(({ ctx, input: { provider } }) => {
    // The link and the MCP authorization go together, and so does the default page or section,
    // which belongs to the account that was linked. Disconnecting a service that is not linked
    // changes nothing harmful, as deleting a missing key has no effect.
    const own = connectionsOf(ctx);
    delete own.linked[provider];
    delete own.mcp[provider];
    if (provider === "notion") own.notionPageId = null;
    if (provider === "onenote") own.oneNoteSectionId = null;
  }),

  setMcpEnabled: protectedProcedure
    .input(providerInput.extend({ enabled: z.boolean() }))
    .mutation(({ ctx, input: { provider, enabled } }) => {
      // The switch lives on the authorization, so there has to be one first. Turning it off keeps
      // the authorization, and turning it on again needs no new consent.
      const authorization = connectionsOf(ctx).mcp[provider];
      if (!authorization) throw refusal("PRECONDITION_FAILED", "Authorize the new connection first");
      authorization.selected = enabled;
    }),

  removeMcpAuthorization: protectedProcedure.input(providerInput).mutation(({ ctx, input }) => {
    // Leaves the link itself in place, unlike `disconnectMine`.
    delete connectionsOf(ctx).mcp[input.provider];
  }),

  getNotionStatus: protectedProcedure.query(({ ctx }) => {
    const { linked, notionPageId } = connectionsOf(ctx);
    if (!linked.notion || linked.notion.expired) return { status: "authorizationRequired" };
    // Three cases reach the client: a page was found, none was chosen (the id is null), or one was
    // chosen that is no longer among the pages. Only the last sets `defaultPageUnavailable`.
    const defaultPage = notionPages.find(({ id }) => id === notionPageId);
    return { status: "success", defaultPage, defaultPageUnavailable: notionPageId !== null && !defaultPage };
  }),

  searchNotionPages: protectedProcedure
    .input(z.object({ query: z.string().max(200), cursor: z.string().optional() }))
    .query(({ ctx, input: { query, cursor } }) => {
      const { notion } = connectionsOf(ctx).linked;
      if (!notion || notion.expired) return { status: "authorizationRequired" };
      // Comes after the check of the link, so calls without a usable link do not use up the limit.
      // Too many searches are answered as a failed status, not as an error.
      if (limitSearches(ctx))
        return { status: "failed", message: "Notion answers no more for a few seconds." };
      // Upper and lower case are treated alike, and an empty query matches all titles.
      const found = notionPages.filter(({ title }) => title.toLowerCase().includes(query.toLowerCase()));
      // Hands out five pages at a time; the client sends `nextCursor` back to go on with the same
      // query.
      const { items, nextCursor } = cursorPage(found, cursor, 5);
      return { status: "success", pages: items, nextCursor };
    }),

  /** A page by its id or by an address that ends with it; null clears the choice. */
  setNotionDefaultPage: protectedProcedure
    .input(z.object({ target: z.string().min(1).max(2000).nullable() }))
    .mutation(({ ctx, input: { target } }) => {
      const own = connectionsOf(ctx);
      if (!own.linked.notion || own.linked.notion.expired)
        throw refusal("PRECONDITION_FAILED", "Reconnect first");
      // The slash before the id keeps an address from matching when its last part merely ends with
      // the same characters. A null target matches no page.
      const page = notionPages.find(({ id }) => target === id || target?.endsWith(`/${id}`));
      // Null must get past this check, since it is the wish to clear the choice; only a target
      // that names no page is refused.
      if (target !== null && !page) throw refusal("NOT_FOUND", "No such page");
      own.notionPageId = page?.id ?? null;
    }),

  getOneNoteStatus: protectedProcedure.query(({ ctx }) => {
    const { linked, oneNoteSectionId } = connectionsOf(ctx);
    if (!linked.onenote || linked.onenote.expired) return { status: "authorizationRequired" };
    // Sections are spread over the notebooks, so they are joined into one list before the chosen
    // one is searched by id.
    const sections = oneNoteBooks.flatMap((book) => book.sections);
    const defaultSection = sections.find(({ id }) => id === oneNoteSectionId) ?? null;
    return {
      status: "success",
      accountId: linked.onenote.accountId,
      defaultSection,
      defaultSectionUnavailable: oneNoteSectionId !== null && !defaultSection,
    };
  }),

  listOneNoteLocations: protectedProcedure
    .input(
      z.object({ accountId: z.string(), notebookId: z.string().optional(), cursor: z.string().optional() }),
    )
    .query(({ input: { notebookId, cursor } }) => {
      // One procedure serves both levels: with the id of a known notebook it lists that book's
      // sections, otherwise the notebooks. These are cut down to id and name, so their sections
      // are not sent along. Either list comes two at a time.
      const book = oneNoteBooks.find(({ id }) => id === notebookId);
      const places = book?.sections ?? oneNoteBooks.map(({ id, displayName }) => ({ id, displayName }));
      return cursorPage(places, cursor, 2);
    }),

  setOneNoteDefaultSection: protectedProcedure
    .input(z.object({ accountId: z.string(), sectionId: z.string().nullable() }))
    .mutation(({ ctx, input: { accountId, sectionId } }) => {
      const own = connectionsOf(ctx);
      // Without a link the left side is undefined, so this refuses that case as well as another
      // account. It keeps a section picked under one account from being stored for the next.
      if (own.linked.onenote?.accountId !== accountId)
        throw refusal("CONFLICT", "Another account is connected");
      // Null clears the choice.
      own.oneNoteSectionId = sectionId;
    }),
});
