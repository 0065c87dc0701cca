/** Records of each learner, by the id of the account. */
export type PerUser<Records> = Record<string, Records>;

/** The learner's own records, begun on first use: accounts can be made at any time. */
export function recordsOf<Records>(all: PerUser<Records>, userId: string, begin: () => Records): Records {
  const known = all[userId];
  if (known) return known;
  const begun = begin();
  all[userId] = begun;
  return begun;
}
