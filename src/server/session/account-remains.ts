/** `isLast`: nobody has signed in since, so what the device keeps for all accounts is this one's, too. */
type Remove = (userId: string, isLast: boolean) => Promise<unknown>;

const removers = new Set<Remove>();

/** Takes in how one kind of a learner's records on this device is removed when the account is gone. */
export function registerAccountRemains(remove: Remove) {
  removers.add(remove);
}

/** One feature that fails does not keep the others from removing theirs. */
export async function removeAccountRemains(userId: string, isLast: boolean) {
  const results = await Promise.allSettled([...removers].map(async (remove) => remove(userId, isLast)));
  for (const result of results)
    if (result.status === "rejected")
      console.warn("Could not remove records of a deleted account", result.reason);
}
