import { readServerErrorData } from "./server-error";

// In this order: the phone's runtime and Node, Chromium, React Native, Safari, Firefox.
const noAnswer = /^(fetch failed|failed to fetch|network request failed|load failed|networkerror when)/i;
// The phone's runtime words a cancelled request like a broken connection. A "connection abort" is the network's doing.
const gaveUp = /\baborted|AbortError|cancel|time-?d?[ -]?out/i;

function chainOf(error: unknown) {
  const chain: Error[] = [];
  for (let link = error; link instanceof Error && chain.length < 5; link = link.cause) chain.push(link);
  return chain;
}

/**
 * Whether something else than our server has answered: a hotel's sign-in page stands at every address, with status 200.
 * The server was not reached, yet this is no network failure: there is a network, and the learner can do something.
 */
export const isStrangersAnswer = (error: unknown) =>
  chainOf(error).some(
    ({ name, message }) => name === "SyntaxError" || message.startsWith("Unable to transform response"),
  );

/** Whether nobody has answered in time. */
export const isSilence = (error: unknown) => chainOf(error).some(({ name }) => name === "TimeoutError");

/**
 * Whether a request failed because the server could not be reached. A request that was cancelled or took too long
 * says nothing about the network and does not count; neither does a refusal, whatever its text.
 */
export function isNetworkFailure(error: unknown, signal?: AbortSignal) {
  if (signal?.aborted || readServerErrorData(error).code) return false;
  const chain = chainOf(error);
  return (
    !chain.some(({ name, message }) => gaveUp.test(name) || gaveUp.test(message)) &&
    chain.some(({ message }) => noAnswer.test(message))
  );
}
