/**
 * Gives browsers font stacks, where the first family found is used.
 */
export const readingFonts = {
  serif: 'Georgia, "Times New Roman", serif',
  monospace: "ui-monospace, Menlo, Consolas, monospace",
};
