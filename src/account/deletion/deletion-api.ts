/*
 * Sends the deletion requests over tRPC and parses each answer with its zod schema, so that an
 * answer of another shape rejects instead of reaching the caller.
 */
import { trpcClient } from "@/server/transport/procedure-client";
import {
  confirmDeletionSchema,
  type DeletionChannel,
  type DeletionConfirmation,
  deletionChallengeSchema,
  deletionPreviewSchema,
  deletionResultSchema,
} from "./deletion-records";

export const deletionApi = {
  preview: async () => deletionPreviewSchema.parse(await trpcClient.user.getAccountDeletionPreview.query()),
  send: async (input: { channel: DeletionChannel; locale: "zh-CN" | "en-US" }) =>
    deletionChallengeSchema.parse(await trpcClient.user.sendAccountDeletionOtp.mutate(input)),
  // The input is parsed too, before it is sent: a code such as "12345" rejects here without a
  // request.
  confirm: async (input: DeletionConfirmation) =>
    deletionResultSchema.parse(
      await trpcClient.user.confirmAccountDeletion.mutate(confirmDeletionSchema.parse(input)),
    ),
  status: async (receiptToken: string) =>
    deletionResultSchema.parse(await trpcClient.user.getAccountDeletionStatus.query({ receiptToken })),
};
