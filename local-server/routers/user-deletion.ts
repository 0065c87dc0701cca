/*
 * Lets a learner delete their account in steps: a preview of what would be lost, a code sent to
 * one of their addresses, and a confirmation that carries the code and the preview's revision.
 * Sending the code creates a request with a receipt token, which the confirmation must present.
 * The request outlives the account and gets its time of deletion, so the public status query can
 * answer from the token alone.
 */
import { randomBytes, randomUUID } from "node:crypto";
import {
  confirmDeletionSchema,
  type DeletionChannel,
  type DeletionPreview,
  deletionStatusInputSchema,
  sendDeletionOtpSchema,
} from "../../src/account/deletion/deletion-records";
import { placeholderDomain } from "../records/accounts";
import { availableCredits, creditAccount } from "../rules/credits";
import { deleteAccount } from "../rules/delete-account";
import { checkCode, secondsBetweenCodes, sendCode } from "../rules/verification-codes";
import { type LearnerContext, protectedProcedure, publicProcedure, refusal } from "../trpc";
import { isReplying } from "../zav/runs";

/**
 * The code goes out both as the message and as a field of its own, so the client can react to it
 * without reading the text.
 */
const refused = (appErrorCode: string) => refusal("BAD_REQUEST", appErrorCode, { appErrorCode });

/** "learner@example.com" as "l***@example.com". */
const masked = (address: string) =>
  address.includes("@")
    ? address.replace(/^(.)[^@]*/, "$1***")
    : `${address.slice(0, 6)}****${address.slice(-4)}`;

/**
 * An account may have both channels, one or none. An email under the placeholder domain is not
 * offered as a channel.
 */
function channelsOf({ user }: LearnerContext) {
  const channels: { kind: DeletionChannel; address: string }[] = [];
  if (user.phoneNumber) channels.push({ kind: "phone", address: user.phoneNumber });
  if (!user.email.endsWith(`@${placeholderDomain}`)) channels.push({ kind: "email", address: user.email });
  return channels;
}

function previewOf(context: LearnerContext): DeletionPreview {
  const at = new Date(context.now());
  const { world, user } = context;
  const account = creditAccount(world.credits, user.id, at);
  const balance = availableCredits(account, at);
  // Only periods that end after this moment count. The dates become strings here, which also gives
  // the revision a stable form.
  const periods = account.periods
    .filter(({ endsAt }) => endsAt > at)
    .map(({ plan, endsAt }) => ({ plan, endsAt: endsAt.toISOString() }));
  // The full addresses stay on the server side of this function, apart from the revision, and the
  // labels are masked. A phone number keeps its first six and last four characters.
  const channels = channelsOf(context);
  const isImporting = [...world.ownMaterial.episodes, ...world.ownMaterial.documents].some(
    ({ ownerId, processingWorkflow }) => ownerId === user.id && processingWorkflow?.status === "processing",
  );
  // Material still being processed or a reply under way blocks the deletion until it has ended.
  const isBusy = isImporting || isReplying(context);
  return {
    channels: channels.map(({ kind, address }) => ({ kind, label: masked(address) })),
    balance,
    periods,
    requiresWaiver: balance > 0 || periods.length > 0,
    revision: JSON.stringify([balance, periods, channels]),
    blockers: [
      ...(isBusy ? (["ACTIVE_TASKS"] as const) : []),
      ...(channels.length === 0 ? (["NO_CHANNEL"] as const) : []),
    ],
  };
}

/**
 * Translates the outcomes of the code check into the codes that the client knows.
 */
const reasons = { expired: "CODE_EXPIRED", exhausted: "ATTEMPTS_EXHAUSTED", wrong: "CODE_INVALID" };

export const deletionProcedures = {
  getAccountDeletionPreview: protectedProcedure.query(({ ctx }) => previewOf(ctx)),

  sendAccountDeletionOtp: protectedProcedure.input(sendDeletionOtpSchema).mutation(({ ctx, input }) => {
    // Channels are worked out afresh, so one that was removed since the preview is refused before
    // any code is sent.
    const channel = channelsOf(ctx).find(({ kind }) => kind === input.channel);
    if (!channel) throw refused("CHANNEL_CHANGED");
    sendCode(ctx, { purpose: "deletion", address: channel.address }, input.locale);
    // The request id and the random token are both needed to confirm. The token by itself is
    // enough to ask for the status afterwards.
    const request = { requestId: randomUUID(), receiptToken: randomBytes(24).toString("hex") };
    ctx.world.accountDeletions.push({
      ...request,
      userId: ctx.user.id,
      address: channel.address,
      deletedAt: null,
    });
    return { ...request, retryAfter: secondsBetweenCodes };
  }),

  confirmAccountDeletion: protectedProcedure.input(confirmDeletionSchema).mutation(({ ctx, input }) => {
    // All three must match, so a request made by another account cannot be confirmed from this
    // one.
    const request = ctx.world.accountDeletions.find(
      ({ requestId, receiptToken, userId }) =>
        requestId === input.requestId && receiptToken === input.receiptToken && userId === ctx.user.id,
    );
    if (!request) throw refused("CODE_EXPIRED");
    // Computed again at this moment, as a task may have begun or credits been spent since the
    // learner saw it. Of several blockers only the first is reported, with running tasks ahead of
    // a missing channel.
    const preview = previewOf(ctx);
    const [blocker] = preview.blockers;
    if (blocker) throw refused(blocker);
    // The revision is the balance, periods and channels as one string, so a change in any of them
    // sends the learner back to a new preview. Someone who agreed to lose 50 credits does not lose
    // 80 unasked.
    if (preview.revision !== input.revision) throw refused("ENTITLEMENTS_CHANGED");
    if (preview.requiresWaiver && !input.waiveEntitlements) throw refused("CONFIRMATION_REQUIRED");
    // Comes last, so a confirmation refused for one of the reasons above never gets as far as
    // trying the code. It is checked for the address stored with the request, the one it was sent
    // to.
    const problem = checkCode(ctx, { purpose: "deletion", address: request.address }, input.code);
    if (problem) throw refused(reasons[problem]);
    deleteAccount(ctx.world, ctx.user.id);
    // Set only after the deletion has run, since the status query takes any time here as proof
    // that the account is gone.
    request.deletedAt = new Date(ctx.now()).toISOString();
    return { deleted: true };
  }),

  /** Whether the account is gone whose deletion this receipt was given for; asked by those who can no longer sign in. */
  getAccountDeletionStatus: publicProcedure.input(deletionStatusInputSchema).query(({ ctx, input }) => ({
    deleted: ctx.world.accountDeletions.some(
      ({ receiptToken, deletedAt }) => receiptToken === input.receiptToken && deletedAt !== null,
    ),
  })),
};
