/** A browser forgets all of a site at once. */
export const hasRunBefore = () => true;
export const noteFirstRun = () => {};
