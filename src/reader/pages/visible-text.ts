/** Between the cells of a table's row. Unlike a tab it is still seen when the text is drawn as a paragraph. */
export const cellGap = "\u2003";

/** Collects the text of a page's elements as it is seen: white space counts once, and only between words. */
export class VisibleText {
  text = "";
  private gap = "";

  /** Where the next word will stand. */
  get next() {
    return this.text ? this.text.length + this.gap.length : 0;
  }

  add(source: string) {
    const words = source.replace(/[\t\n\f\r ]+/g, " ");
    if (words.startsWith(" ")) this.space();
    this.write(
      words.slice(words.startsWith(" ") ? 1 : 0, words.length > 1 && words.endsWith(" ") ? -1 : undefined),
    );
    if (words.endsWith(" ")) this.space();
  }

  /** Program text, where every space counts. */
  addVerbatim(source: string) {
    const words = source.trimEnd();
    this.write(words);
    this.gap += source.slice(words.length).replace(/\r\n?/g, "\n");
  }

  /** A line that the text itself ends; two in a row leave an empty one. */
  breakLine() {
    this.gap = this.gap.includes("\n") ? "\n\n" : "\n";
  }

  /** The edge of an element that stands on lines of its own. */
  endLine() {
    if (!this.gap.includes("\n")) this.gap = "\n";
  }

  endCell() {
    if (!this.gap.includes("\n")) this.gap = cellGap;
  }

  private space() {
    if (!this.gap) this.gap = " ";
  }

  private write(source: string) {
    const words = this.text ? source : source.trimStart();
    if (!words) return;
    if (this.text) this.text += this.gap;
    this.gap = "";
    this.text += words;
  }
}
