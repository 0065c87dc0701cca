/** Browsers read alerts and states aloud by themselves. */
export const announce = (_text: string) => {};
