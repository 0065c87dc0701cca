/** A page holds what was picked in memory only. */
export const forgetPicked = (_uri: string) => {};

export const clearAllCopies = async () => {};
