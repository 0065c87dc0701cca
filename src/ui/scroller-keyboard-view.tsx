/**
 * Keeps what scrolls above the keyboard. On Android the field comes into view when the scroller shrinks. An iPhone
 * brings it there only if the scroller has `automaticallyAdjustKeyboardInsets`, and then wants no other room.
 */
export { MobileKeyboardView as ScrollerKeyboardView } from "./keyboard-view";
