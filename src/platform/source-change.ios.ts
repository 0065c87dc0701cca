/** An iPhone goes on with the old source until the new one has come. */
export const pausesForNextSource = true;
