// What the bars and the camera of real phones would cover.
import assert from "node:assert/strict";
import { type FlowOptions, flow } from "../harness";

/**
 * Insets are in CSS pixels, and a side left out counts as 0 and so covers nothing.
 */
const phones: Record<string, FlowOptions> = {
  "an iPhone": { insets: { top: 59, bottom: 34 } },
  "an iPhone held sideways": { window: "sideways", insets: { left: 59, right: 59, bottom: 21 } },
  "an Android phone with three buttons": { insets: { top: 24, bottom: 48 } },
  "an Android phone with three buttons, held sideways": {
    window: "sideways",
    insets: { top: 24, left: 28, right: 48 },
  },
};

const video = "/playback?id=epi_5b0c7a521e0f4c399b516f0d2a7e4c11";
const text = "/reader?id=doc_s16n2";
/**
 * The order matters at its end: the film comes last because the full-screen step after the loop
 * presses a button on the page that the loop leaves open.
 */
const addresses = [
  "/",
  "/learn",
  "/history",
  "/create-media",
  "/learn-card",
  "/note-detail?type=vocabulary&id=voc_1",
  text,
  video,
];

/** Scrolls whatever scrolls to its end, then names the texts and icons that show where the phone covers them. */
const covered = ({
  top = 0,
  right = 0,
  bottom = 0,
  left = 0,
}: NonNullable<FlowOptions["insets"]>) => `(async () => {
  // Long lists grow when their end is reached.
  for (let before, length; length === undefined || length !== before; ) {
    before = length;
    length = 0;
    for (const element of document.querySelectorAll("*")) {
      element.scrollTop = element.scrollHeight;
      length += element.scrollHeight;
    }
    await new Promise((resolve) => setTimeout(resolve, 300));
  }
  const strips = [
    [0, 0, innerWidth, ${top}],
    [innerWidth - ${right}, 0, innerWidth, innerHeight],
    [0, innerHeight - ${bottom}, innerWidth, innerHeight],
    [0, 0, ${left}, innerHeight],
  ];
  const isCovered = (element, box) => strips.some((strip) => {
    const [x1, y1] = [Math.max(box.left, strip[0]), Math.max(box.top, strip[1])];
    const [x2, y2] = [Math.min(box.right, strip[2]), Math.min(box.bottom, strip[3])];
    return x2 - x1 > 1 && y2 - y1 > 1 && element.contains(document.elementFromPoint((x1 + x2) / 2, (y1 + y2) / 2));
  });
  const found = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const range = document.createRange();
    range.selectNode(texts.currentNode);
    const { parentElement, textContent } = texts.currentNode;
    if ([...range.getClientRects()].some((box) => isCovered(parentElement, box))) found.push(textContent);
  }
  for (const icon of document.querySelectorAll("svg"))
    if (isCovered(icon, icon.getBoundingClientRect())) found.push(icon.closest("[aria-label]")?.ariaLabel);
  return found;
})()`;

for (const [phone, options] of Object.entries(phones))
  flow(
    `safe areas: ${phone} covers nothing`,
    { signedInAs: "learner@example.com", ...options },
    async ({ page, open, press, see }) => {
      // Findings are gathered by place and compared once at the end, so one run names every
      // covered text instead of stopping at the first.
      const found: Record<string, unknown> = {};
      // Looks for boxes that reach more than one pixel into a covered strip. With a top inset of
      // 59, a line from 50 to 70 overlaps by 9 pixels and is tested at 54.5. It counts only if its
      // element is what shows at that point, so text scrolled beneath a bar is left out.
      const look = async (place: string) => {
        // Undefined lets the first try run. An empty list ends the loop, and otherwise the result
        // of the tenth try stands.
        let names: string[] | undefined;
        // A busy machine brings the end of a long list late.
        for (let tries = 0; tries < 10 && names?.length !== 0; tries++)
          names = await page.evaluate<string[]>(covered(options.insets ?? {}));
        // Places without findings get no key, which the comparison with an empty object depends
        // on.
        if (names?.length) found[place] = names;
      };
      for (const address of addresses) {
        await open(address);
        await page.waitForLoadState("networkidle");
        await look(address);
      }
      // Full screen is looked at separately, since it has no address of its own in the list.
      await press("全屏播放");
      await page.getByRole("button", { name: "关闭全屏" }).waitFor();
      await look("the film in full screen");
      await open(text);
      // The anchors demand a button that reads exactly "have", not a longer text containing it.
      await press(/^have$/);
      await see(/本次实际消耗/);
      await look("the card of a word");
      assert.deepEqual(found, {});
    },
  );
