/*
 * Shows what the assistant remembers of a learner and lets them switch it off, clear it or remove
 * single entries. Every procedure goes through memoryProcedure, which compares the expected
 * account with the signed-in one and then puts that user's memory record into the context.
 * Handlers change this record in place.
 */
import { z } from "zod";
import { recordsOf } from "../records/per-user";
import { type MemoryEvidence, newZavMemory } from "../records/zav-memory";
import { cursorPage } from "../rules/outside-services";
import { protectedProcedure, refusal, router } from "../trpc";

const id = z.string().min(1).max(200);
const entry = z.object({ id });

/** A view that was opened for one account must not change the memory of the next. */
const memoryProcedure = protectedProcedure
  .input(z.object({ expectedUserId: id }))
  .use(({ ctx, input, next }) => {
    if (input.expectedUserId !== ctx.user.id) throw refusal("CONFLICT", "Another account is signed in now");
    return next({ ctx: { ...ctx, memory: recordsOf(ctx.world.zavMemory, ctx.user.id, newZavMemory) } });
  });

/** What the assistant remembers. Forgetting what is gone is no error: the first answer may have been lost. */
export const zavMemoryRouter = router({
  list: memoryProcedure
    .input(z.object({ before: z.string().regex(/^\d+$/).optional() }))
    .query(({ ctx: { memory }, input }) => {
      // Events come ten at a time, while claims are sent whole with each page.
      const { items, nextCursor } = cursorPage(memory.events, input.before, 10);
      // Evidence is left out of both lists and fetched for one entry through the evidence
      // procedure.
      return {
        enabled: memory.enabled,
        claims: memory.claims.map(({ evidence: _, ...claim }) => claim),
        events: items.map(({ evidence: _, ...event }) => event),
        nextCursor,
      };
    }),

  evidence: memoryProcedure
    .input(entry.extend({ type: z.enum(["claim", "event"]) }))
    .query(({ ctx: { memory }, input }) => {
      const entries: { id: string; evidence: MemoryEvidence[] }[] =
        input.type === "claim" ? memory.claims : memory.events;
      const found = entries.find((each) => each.id === input.id);
      if (!found) throw refusal("NOT_FOUND", "This is no longer remembered");
      // Evidence can outlast the event it points to. The event's id is not sent; a flag tells
      // whether the event is gone.
      return found.evidence.map(({ eventId, ...evidence }) => ({
        ...evidence,
        eventDeleted: !memory.events.some((event) => event.id === eventId),
      }));
    }),

  settings: memoryProcedure.input(z.object({ enabled: z.boolean() })).mutation(({ ctx, input }) => {
    ctx.memory.enabled = input.enabled;
  }),
  clear: memoryProcedure.mutation(({ ctx: { memory } }) => {
    // The enabled setting is not touched, so clearing does not switch memory off.
    Object.assign(memory, { claims: [], events: [] });
  }),
  forgetClaim: memoryProcedure.input(entry).mutation(({ ctx: { memory }, input }) => {
    memory.claims = memory.claims.filter((claim) => claim.id !== input.id);
  }),
  forgetEvent: memoryProcedure.input(entry).mutation(({ ctx: { memory }, input }) => {
    memory.events = memory.events.filter((event) => event.id !== input.id);
  }),
  disableClaim: memoryProcedure.input(entry).mutation(({ ctx: { memory }, input }) => {
    // The claim stays in the list marked invalid, with its evidence, whereas forgetClaim removes
    // it.
    for (const claim of memory.claims) if (claim.id === input.id) claim.status = "invalid";
  }),
});
