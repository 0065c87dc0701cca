/*
 * Drives `MessageScroll` without drawing anything: a fake scroller counts the trips to the end and
 * reports the new place back through `onScroll`. Jest's fake timers also govern `Date.now`, so a
 * hold ends only when a test advances the time.
 */
import { MessageScroll } from "./message-scroll";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** A window of 500 over the messages; `end` counts how often it was taken there. */
function openConversation(focus?: string) {
  const scroll = new MessageScroll(focus);
  let height = 1000;
  let end = 0;
  const stand = (y: number) =>
    scroll.onScroll({
      nativeEvent: { contentOffset: { y }, contentSize: { height }, layoutMeasurement: { height: 500 } },
    } as never);
  scroll.keepScroller({
    scrollTo() {},
    scrollToEnd() {
      end++;
      stand(height - 500);
    },
  });
  const grow = (by = 50) => {
    height += by;
    scroll.onContentSizeChange(390, height);
  };
  // Without a row `stayAtEnd` returns at once, and no trip would ever be counted.
  scroll.keepRow("1", {} as never);
  stand(500);
  return { scroll, stand, grow, trips: () => end };
}

test("the end stays in sight while a reply grows, also when much comes at once", () => {
  const { stand, grow, trips } = openConversation();
  grow();
  expect(trips()).toBe(1);
  // A browser may report the place before it tells that the content has grown.
  grow(0);
  // At a height of 1050 the end stands at 550, so 560 leaves −10 to go and counts as the end.
  stand(560);
  grow(400);
  expect(trips()).toBe(3);
});

test("whoever reads up is left alone from the first movement, until they come back or ask", () => {
  const { scroll, stand, grow, trips } = openConversation();
  stand(480);
  grow();
  // Now 1050 − 430 − 500 = 120 remain, more than `nearEnd`: following stops, and the timer from
  // the first growth finds nothing to do.
  stand(430);
  grow();
  stand(200);
  grow();
  jest.advanceTimersByTime(1000);
  expect(trips()).toBe(0);

  scroll.followEnd();
  // The emptied composer leaves more room, which moves the messages.
  stand(150);
  grow();
  expect(trips()).toBe(1);
  // 500 is 200 from the end and stops the following; 640 is only 60 from it and starts it again.
  stand(500);
  stand(640);
  jest.advanceTimersByTime(300);
  grow();
  expect(trips()).toBe(2);
});

test("a small movement up is no reading: a moment later the end is back in sight", () => {
  const { stand, grow, trips } = openConversation();
  stand(480);
  grow();
  expect(trips()).toBe(0);
  jest.advanceTimersByTime(300);
  expect(trips()).toBe(1);
});

test("a conversation that was opened for a message which is no longer there shows its end", () => {
  const { scroll, stand, grow, trips } = openConversation("replaced");
  stand(0);
  grow();
  expect(trips()).toBe(0);
  scroll.focusOn(undefined);
  jest.advanceTimersByTime(300);
  expect(trips()).toBe(1);
});
