/**
 * Turns raw events in one chapter's document into three callbacks: a link followed, a selection
 * made, a page turned. Clicks and arrow keys are handled at once, selections only after a rest,
 * and swipes when the finger lifts. Arrow keys and swipes both report a side of the screen, and
 * the caller decides which side is forward.
 */
type Reactions = {
  onLink: (href: string) => void;
  onSelect: (selection: Selection) => void;
  onTurn: (direction: "left" | "right") => void;
};

/** So long a selection must rest: a learner who chose one word by touch may go on to draw it larger. */
const restMs = { mouse: 350, touch: 900 };
const shortestSwipe = 50;

/** Watches what a reader does in a chapter. `canSwipe` is for layouts that do not follow the finger by themselves. */
export function watchDocument(
  document: Document,
  { onLink, onSelect, onTurn }: Reactions,
  canSwipe: () => boolean,
) {
  document.addEventListener("click", (event) => {
    const link = (event.target as Element).closest("a[href], area[href]");
    if (!link) return;
    event.preventDefault();
    onLink(link.getAttribute("href") ?? "");
  });
  document.addEventListener("keydown", (event) => turnByKey(event, onTurn));
  watchSelection(document, onSelect);
  watchSwipes(document, (side) => canSwipe() && onTurn(side));
}

export function turnByKey(event: KeyboardEvent, onTurn: Reactions["onTurn"]) {
  // With a modifier the arrows keep their usual work, such as extending a selection with Shift.
  if (event.shiftKey || event.ctrlKey || event.altKey || event.metaKey) return;
  if (event.key !== "ArrowLeft" && event.key !== "ArrowRight") return;
  event.preventDefault();
  onTurn(event.key === "ArrowLeft" ? "left" : "right");
}

function watchSelection(document: Document, onSelect: Reactions["onSelect"]) {
  let timer: ReturnType<typeof setTimeout>;
  let isPressed = false;
  let rest = restMs.touch;
  const wait = () => {
    // Each change starts the rest anew, so a selection is told once it has settled, not at every
    // step of a drag.
    clearTimeout(timer);
    timer = setTimeout(() => {
      const selection = document.getSelection();
      if (!isPressed && selection && !selection.isCollapsed) onSelect(selection);
    }, rest);
  };
  document.addEventListener("pointerdown", ({ pointerType }) => {
    isPressed = true;
    rest = restMs[pointerType === "mouse" ? "mouse" : "touch"];
  });
  for (const end of ["pointerup", "pointercancel"]) {
    document.addEventListener(end, () => {
      isPressed = false;
      wait();
    });
  }
  document.addEventListener("selectionchange", wait);
}

function watchSwipes(document: Document, onSwipe: (side: "left" | "right") => void) {
  let start: Touch | undefined;
  document.addEventListener("touchstart", ({ touches }) => {
    // A second finger clears the start, so a pinch never ends as a swipe.
    start = touches.length === 1 ? touches[0] : undefined;
  });
  document.addEventListener("touchend", ({ changedTouches: [end] }) => {
    if (!start || !end || (window.visualViewport?.scale ?? 1) > 1) return;
    const [x, y] = [end.screenX - start.screenX, end.screenY - start.screenY];
    // Mostly sideways: 80 across and 30 down counts, since 80 > 60; with 45 down it does not.
    const isSwipe = Math.abs(x) > shortestSwipe && Math.abs(x) > 2 * Math.abs(y);
    // A finger moving right uncovers the page on the left. A drag that selected text turns
    // nothing.
    if (isSwipe && document.getSelection()?.isCollapsed !== false) onSwipe(x > 0 ? "left" : "right");
  });
}
