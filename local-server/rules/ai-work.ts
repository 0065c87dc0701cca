import { setTimeout as wait } from "node:timers/promises";
import type { LearnerContext } from "../trpc";
import { type Context, refusal } from "../trpc";
import { type AiRates, chargeAiWork } from "./credit-charges";
import { availableCredits, creditAccount } from "./credits";
import { dictionaryModel } from "./dictionary-entries";

export type AiContext = LearnerContext & Pick<Context, "generationDelay">;

type Work = {
  label: string;
  prompt: string;
  reply: string;
  requestId?: string;
  /** Without them it is the work of the dictionary's model, at the usual rates. */
  model?: string;
  rates?: AiRates;
};

/** About four letters make a token; the instructions around a prompt count as well. */
const tokens = (text: string, instructions = 0) => instructions + Math.ceil(text.length / 4);

/** AI work is refused before it begins when nobody can pay for it. */
export function requireCredits({ world, user, now }: LearnerContext) {
  if (world.credits.mode !== "credits")
    throw refusal("FORBIDDEN", "AI generation is paused.", { appErrorCode: "CREDITS_PAUSED" });
  const at = new Date(now());
  if (availableCredits(creditAccount(world.credits, user.id, at), at) <= 0)
    throw refusal("PAYMENT_REQUIRED", "Not enough available credits.", {
      appErrorCode: "INSUFFICIENT_CREDITS",
    });
}

/** Charges what the work came to; gives the id of the credit operation. */
export function charge({ world, user, now }: LearnerContext, work: Work) {
  const { label, prompt, reply, requestId, model = dictionaryModel, rates } = work;
  const at = new Date(now());
  return chargeAiWork(creditAccount(world.credits, user.id, at), at, {
    label,
    requestId,
    model,
    rates,
    inputTokens: tokens(prompt, 300),
    outputTokens: tokens(reply),
  }).id;
}

/** Writes a text as a paid service does: it takes its time, and only a finished reply costs something. */
export async function generate<Text>(
  context: AiContext,
  work: Omit<Work, "reply">,
  write: () => Text,
): Promise<{ text: Text; creditOperationId: string }> {
  requireCredits(context);
  await wait(context.generationDelay);
  const text = write();
  return { text, creditOperationId: charge(context, { ...work, reply: JSON.stringify(text) }) };
}
