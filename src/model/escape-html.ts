const references = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;" };

/** Text for use between tags or in a quoted attribute. Apostrophes stay: "don't" must remain one word. */
export const escapeHtml = (text: string) =>
  text.replace(/[&<>"]/g, (character) => references[character as keyof typeof references]);
