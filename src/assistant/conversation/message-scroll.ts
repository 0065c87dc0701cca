import type { NativeScrollEvent, NativeSyntheticEvent, View } from "react-native";
import type { ConversationScroller } from "./components/conversation-area";

/** How far from the end the learner may stand and still be taken along with what is new. */
const nearEnd = 100;
/** How long the messages stay where they are after the learner has moved them up. */
const holdMs = 250;
/** By then a jump has ended. */
const jumpMs = 1000;
/** What stays free above a message that was jumped to. */
const above = 12;

/**
 * Where the messages stand: at the end while a reply grows there, and at their place as soon as the learner reads
 * further up.
 */
export class MessageScroll {
  private scroller: ConversationScroller | null = null;
  private content: View | null = null;
  private readonly rows = new Map<string, View>();
  private contentHeight = 0;
  private followsEnd: boolean;
  /** A question was asked, and the end with it has not been in sight yet. */
  private seeksEnd = false;
  private offset = 0;
  private heldUntil = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private shown: string | undefined;
  /** The message that is being scrolled to. */
  private target: string | undefined;

  /** `focus` is the message that the conversation was opened for. */
  constructor(private focus: string | undefined) {
    this.followsEnd = focus === undefined;
  }

  readonly keepScroller = (scroller: ConversationScroller | null) => {
    this.scroller = scroller;
  };
  /** What scrolls: messages are measured against it. */
  readonly keepContent = (content: View | null) => {
    this.content = content;
  };
  readonly keepRow = (id: string, row: View | null) => {
    if (row) this.rows.set(id, row);
    else this.rows.delete(id);
  };

  readonly onRowLayout = (id: string) => {
    if (id === this.focus) this.showFocus();
  };
  readonly onContentSizeChange = (_width: number, height: number) => {
    this.contentHeight = height;
    // A browser learns the height of what was out of sight only as it scrolls past.
    if (this.target) this.measure(this.target, (top) => this.jump(top, false));
    this.showFocus();
    this.stayAtEnd();
  };
  /** The keyboard and a growing composer take room from the messages. */
  readonly onLayout = () => this.stayAtEnd();
  readonly onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    // On its way from the end a jump still passes close to it.
    if (this.target) return;
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    const toEnd = contentSize.height - contentOffset.y - layoutMeasurement.height;
    if (toEnd <= 1) this.seeksEnd = false;
    // Only the learner moves up, or a composer that is emptied and leaves more room. Away from the end is also what has
    // grown since it was last shown.
    const isReadingUp = contentOffset.y < this.offset && toEnd > 1 && !this.seeksEnd;
    // While they are still near the end, the next words must not pull them back.
    if (isReadingUp) this.heldUntil = Date.now() + holdMs;
    if (toEnd <= nearEnd) this.followsEnd = true;
    else if (isReadingUp) this.followsEnd = false;
    this.offset = contentOffset.y;
  };

  readonly followEnd = () => {
    this.target = undefined;
    this.followsEnd = true;
    this.seeksEnd = true;
    this.heldUntil = 0;
  };
  /** Without a message, as when it was replaced since, the end is shown: what is replaced stood there. */
  readonly focusOn = (id: string | undefined) => {
    this.focus = id;
    if (!id && !this.shown) this.followsEnd = true;
    this.showFocus();
    this.stayAtEnd();
  };
  readonly jumpTo = (id: string) => {
    this.aim(id);
    this.measure(id, (top) => this.jump(top, true));
  };

  private aim(id: string) {
    this.target = id;
    setTimeout(() => {
      if (this.target === id) this.target = undefined;
    }, jumpMs);
  }

  /** For what stands below the first questions and must not be missed. */
  readonly showEnd = () => this.scroller?.scrollToEnd({ animated: false });

  private stayAtEnd() {
    // What a conversation begins with is read from the top.
    if (!this.followsEnd || this.rows.size === 0) return;
    clearTimeout(this.timer);
    const held = this.heldUntil - Date.now();
    if (held > 0) this.timer = setTimeout(() => this.stayAtEnd(), held);
    else this.showEnd();
  }

  /** Once for each message: a learner who scrolls away from it is not fetched back. */
  private showFocus() {
    const { focus } = this;
    if (!focus || this.shown === focus) return;
    this.measure(focus, (top) => {
      if (top >= this.contentHeight || this.shown === focus) return;
      this.shown = focus;
      this.followsEnd = false;
      this.aim(focus);
      requestAnimationFrame(() => this.jump(top, false));
    });
  }

  private jump(top: number, animated: boolean) {
    this.followsEnd = false;
    this.scroller?.scrollTo({ y: Math.max(0, top - above), animated });
  }

  /** Places are measured when they are needed: a browser doesn't tell when what grows above moves a message. */
  private measure(id: string, use: (top: number) => void) {
    const row = this.rows.get(id);
    if (!row || !this.content) return;
    row.measureLayout(
      this.content,
      (_left, top) => use(top),
      () => {},
    );
  }
}
