/** A phone has no arrow keys to follow; the browser's twin does. */
export const groupKeys = (_role: "radio" | "tab", _choose = true) => ({});
export const spaceKey = {};
