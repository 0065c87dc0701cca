/** What the system's request to close a card does. */
export const useCloseRequest = (close: () => void) => close;
