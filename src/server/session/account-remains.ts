type Remove = (userId: string) => Promise<unknown>;

const removers = new Set<Remove>();

/** Features that keep a learner's records on the device hand in how those are removed when the account is gone. */
export function registerAccountRemains(remove: Remove) {
  removers.add(remove);
}

/** One feature that fails does not keep the others from removing theirs. */
export async function removeAccountRemains(userId: string) {
  const results = await Promise.allSettled([...removers].map(async (remove) => remove(userId)));
  for (const result of results)
    if (result.status === "rejected")
      console.warn("Could not remove records of a deleted account", result.reason);
}
