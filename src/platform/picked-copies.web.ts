/** A page holds what was picked in memory only. */
export const deletePickedCopy = (_uri: string) => {};

export const clearAllCopies = async () => {};
