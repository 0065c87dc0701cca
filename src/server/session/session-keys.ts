/** What the device keeps in its key-value store under a name that begins like this goes when the learner signs out. */
export const sessionKeyPrefix = "brimvex:session:";
