/*
 * Starts, looks up and stops the runs that answer questions. `startRun` checks a request, stores
 * its question and leaves a pending run; writing begins later, when the stream is read, and
 * registers itself in `underWay`. Lookups go through `runsOf`, which first lets `upToDate` end
 * whatever has run out of time, so reading a status can change it. A conversation has at most one
 * active run at a time, and `startRun` relies on those lookups to see that a stale one no longer
 * counts.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { zavAttachmentPart, zavMessageMaxImages } from "../../src/assistant/records/attachments";
import { zavBrowserContextSchema } from "../../src/assistant/records/browser-context";
import { zavSessionContextSchema } from "../../src/assistant/records/contexts";
import { defaultZavModelId } from "../../src/assistant/records/models";
import { notionReadAction } from "../../src/assistant/records/notion-records";
import { zavPositionSchema, zavQuotedExcerptPart } from "../../src/assistant/records/positions";
import { zavConversationReferencesSchema } from "../../src/assistant/records/references";
import { ZAV_RUN_TIMEOUT_MS, ZAV_STALE_MS } from "../../src/assistant/records/runs";
import { zavSentenceAnalysisAction } from "../../src/assistant/records/sentence-analysis-action";
import type { Conversation, Run, StoredMessage } from "../records/conversations";
import { requireCredits } from "../rules/ai-work";
import { newConversation, requireConversation } from "../rules/conversations";
import { type LearnerContext, refusal } from "../trpc";
import { attachmentReply, requireAttachment } from "./attachments";
import { offeredModels } from "./models";
import { changedReferences } from "./references";

const id = z.string().min(1).max(200);

export const startRunInput = z.object({
  sessionId: id.optional(),
  context: zavSessionContextSchema,
  /** The same one is one question, however often it arrives. */
  clientRequestId: z.uuid(),
  modelId: id.optional(),
  text: z.string().trim().min(1).max(12_000).optional(),
  attachmentIds: z.array(id).max(zavMessageMaxImages).optional(),
  position: zavPositionSchema.optional(),
  initialReferences: zavConversationReferencesSchema.optional(),
  retryRunId: id.optional(),
  notionAction: notionReadAction.optional(),
  sentenceAnalysisAction: zavSentenceAnalysisAction.optional(),
  browserContext: zavBrowserContextSchema.optional(),
  clientSurface: z.string().max(100).optional(),
});
type StartRun = z.infer<typeof startRunInput>;

/** Replies that this process writes just now, by their run. */
export const underWay = new Map<string, { stop: AbortController; ended: Promise<void> }>();

/**
 * A pending run counts as well, so that no second question slips in before the first is answered.
 */
const isActive = ({ status }: Run) => status === "pending" || status === "running";

/** Time ends what nobody carries on, so that no conversation stays busy for ever. */
function upToDate(run: Run, now: number): Run {
  // Changes the stored run itself, so the failure stays for later readers.
  const fail = () => Object.assign(run, { status: "failed", error: "The reply was interrupted." });
  if (run.status === "pending" && now - run.createdAt > ZAV_STALE_MS) return fail();
  if (run.status !== "running") return run;
  // Comes before the look into `underWay`: a lingering run has already left that map and would
  // otherwise be failed at once.
  if (run.lingersUntil !== undefined)
    return now < run.lingersUntil ? run : Object.assign(run, { status: "cancelled" });
  const work = underWay.get(run.id);
  // The map lives in memory, so a running run without an entry has nobody writing it and fails
  // without waiting for the time limit.
  if (work && now - (run.startedAt ?? 0) <= ZAV_RUN_TIMEOUT_MS) return run;
  // The writer may notice the abort only later. It sets its outcome on a run that is still
  // running, so the failure set here stands.
  work?.stop.abort();
  return fail();
}

const runsOf = ({ world, user, now }: LearnerContext) =>
  world.conversations.runs.filter(({ ownerId }) => ownerId === user.id).map((run) => upToDate(run, now()));

export function requireRun(context: LearnerContext, runId: string): Run {
  const run = runsOf(context).find((candidate) => candidate.id === runId);
  // Somebody else's run gets the same answer as one that does not exist.
  if (!run) throw refusal("NOT_FOUND", "There is no such run");
  return run;
}

export const latestRun = (context: LearnerContext, sessionId: string) =>
  runsOf(context).findLast((run) => run.sessionId === sessionId);

export const isReplying = (context: LearnerContext) => runsOf(context).some(isActive);

/** The run as clients read it. */
export const runReply = ({ id, sessionId, status, model, error, clientRequestId }: Run) => ({
  id,
  sessionId,
  status,
  model,
  clientRequestId,
  ...(error && { error }),
});

/**
 * The mark is read from the run, so a repeated request is told the same about the title as the
 * first one.
 */
const startReply = ({ sessionId, id: runId, namesConversation }: Run) => ({
  sessionId,
  runId,
  ...(namesConversation && { titleGenerationPending: true }),
});

/**
 * Fills in the default model before checking, so the limits on pictures hold for it too.
 */
function requireModel({ modelId = defaultZavModelId, attachmentIds = [] }: StartRun) {
  const model = offeredModels.find((offered) => offered.id === modelId);
  if (!model?.available) throw refusal("BAD_REQUEST", "This model is not available.");
  if (attachmentIds.length > 0 && !model.supportsImages)
    throw refusal("BAD_REQUEST", "This model does not read images.");
  return model.id;
}

function questionOf(context: LearnerContext, input: StartRun): StoredMessage {
  const { text, position, attachmentIds, browserContext, sentenceAnalysisAction } = input;
  // Each picture must be one that this learner can use; the first that is not ends the request
  // before anything is stored.
  const pictures = (attachmentIds ?? []).map((each) => requireAttachment(context, each));
  if (!text && pictures.length === 0) throw refusal("BAD_REQUEST", "Ask something, or send a picture.");
  const quoted = zavQuotedExcerptPart(position);
  return {
    id: `msg_${randomUUID()}`,
    role: "user",
    metadata: sentenceAnalysisAction ? { sentenceAnalysisAction } : null,
    parts: [
      ...(quoted ? [quoted] : []),
      ...(text ? [{ type: "text", text }] : []),
      ...pictures.map((picture) => zavAttachmentPart(attachmentReply(picture))),
      ...(browserContext ? [{ type: "data-browser-context", data: browserContext }] : []),
    ],
    createdAt: new Date(context.now()).toISOString(),
  };
}

/** Keeps the question; its reply is written as soon as somebody reads the stream. */
export function startRun(context: LearnerContext, input: StartRun) {
  const { world, user, now } = context;
  const { sessions, runs } = world.conversations;
  const { clientRequestId, sessionId, retryRunId, initialReferences = [] } = input;
  // Stands before all checks, so a repeat gets its run back even if the conversation is now busy
  // or the credits are used up.
  const known = runs.find((run) => run.ownerId === user.id && run.clientRequestId === clientRequestId);
  if (known) return startReply(known);

  const model = requireModel(input);
  const present = sessionId ? requireConversation(context, sessionId) : undefined;
  const retried = retryRunId ? requireRun(context, retryRunId) : undefined;
  // The retried run must belong to the conversation that was named. Without a session id nothing
  // can match, so such a retry is refused.
  if (retried && retried.sessionId !== present?.id) throw refusal("NOT_FOUND", "There is no such run");
  const latest = present && latestRun(context, present.id);
  if (latest && isActive(latest)) throw refusal("CONFLICT", "Another reply is still being written.");
  const { position, notionAction, sentenceAnalysisAction, browserContext } = input;
  // A retry takes over what the first run was asked about and ignores those fields of the new
  // input. The retry of a free sentence analysis therefore stays free.
  const asked = retried?.asked ?? { position, notionAction, sentenceAnalysisAction, browserContext };
  if (!asked.sentenceAnalysisAction) requireCredits(context);
  const question = retried ? undefined : questionOf(context, input);
  const conversation = present ?? {
    ...newConversation(context, input.context),
    references: changedReferences(context, [], initialReferences),
  };

  // Nothing is kept before everything was found to be right.
  if (!present) sessions.push(conversation);
  if (question) conversation.messages.push(question);
  // Only one run gets to name a conversation: the pending mark set here keeps the next question
  // from claiming it as well.
  const namesConversation = conversation.title === null && !conversation.titleIsPending;
  if (namesConversation) conversation.titleIsPending = true;
  conversation.updatedAt = new Date(now()).toISOString();
  // A retry carries the id of the old question, by which the writer finds the place of the reply
  // to replace.
  const run: Run = {
    id: `run_${randomUUID()}`,
    ownerId: user.id,
    sessionId: conversation.id,
    clientRequestId,
    model,
    asked,
    namesConversation,
    status: "pending",
    questionId: retried?.questionId ?? question?.id ?? "",
    replyId: `msg_${randomUUID()}`,
    createdAt: now(),
  };
  runs.push(run);
  return startReply(run);
}

/** Stopping a run that has ended is no error: it may end while the learner reaches for the button. */
export async function cancelRun(context: LearnerContext, runId: string) {
  const run = requireRun(context, runId);
  // Nobody writes a pending run yet, so its status is set here. For a running one the writer
  // decides between cancelled and lingering.
  if (run.status === "pending") run.status = "cancelled";
  const work = underWay.get(run.id);
  work?.stop.abort();
  // Waits for the writer to finish, so that the outcome is settled when the client hears back.
  await work?.ended;
}

/** Nothing is to be written for a conversation that is gone. */
export function stopReplies(runs: Run[], { id: sessionId }: Conversation) {
  for (const run of runs.filter((each) => each.sessionId === sessionId && isActive(each))) {
    // Set before the abort and without waiting: the writer leaves a run alone that is no longer
    // running, so this status is final.
    run.status = "cancelled";
    underWay.get(run.id)?.stop.abort();
  }
}
