/** The right and the lower edge of the control that opened the menu. */
export type MenuAnchor = { right: number; bottom: number };

export const languageMenuWidth = 192;
const margin = 16;

/** Below the control and flush with its right edge, as far as the window allows. */
export function languageMenuPlacement(anchor: MenuAnchor, window: { width: number; height: number }) {
  return {
    left: Math.max(margin, Math.min(anchor.right, window.width - margin) - languageMenuWidth),
    top: Math.max(margin, anchor.bottom + 4),
    maxHeight: Math.max(52, window.height - anchor.bottom - 20),
  };
}
