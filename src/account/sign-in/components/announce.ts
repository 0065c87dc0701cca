/** Android and browsers read live regions aloud by themselves. */
export const announce = (_text: string) => {};
