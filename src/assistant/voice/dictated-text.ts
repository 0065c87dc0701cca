/** What has been understood of a dictation, one line for each turn. */
export class DictatedText {
  /** In the order in which the turns began. */
  private readonly turns = new Map<string, string>();

  begin(turnId: string) {
    if (!this.turns.has(turnId)) this.turns.set(turnId, "");
  }

  /** Gives the text to show: what is still being said stands last. */
  hear({ turnId, text, final }: { turnId: string; text: string; final: boolean }) {
    if (final) this.turns.set(turnId, text);
    return [this.text, final ? "" : text].filter(Boolean).join("\n");
  }

  get text() {
    return [...this.turns.values()].filter(Boolean).join("\n");
  }
}
