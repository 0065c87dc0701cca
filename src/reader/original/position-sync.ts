import { StoreOwner } from "@/platform/store";
import type { DocumentProgressItem } from "@/progress/media-progress-item";
import type { ReaderProgressSession } from "@/progress/progress-version";
import { failureText } from "@/server/transport/failure-text";
import { isGone } from "@/server/transport/outcomes";
import { withReaderProgressDeadline } from "../records/reader-progress";
import type { OriginalReaderLocation } from "./reading-session";

type SyncOptions<Saved> = {
  documentId: string;
  /** Without an owner nothing is kept. */
  ownerId: string | undefined;
  session: ReaderProgressSession;
  /** The queue that keeps positions on this device until the server has them. */
  queue: {
    stage: (ownerId: string, position: DocumentProgressItem, session: ReaderProgressSession) => boolean;
    save: (
      ownerId: string,
      documentId: string,
      send: () => Promise<Saved>,
      position: DocumentProgressItem,
      signal: AbortSignal,
    ) => Promise<Saved | undefined>;
  };
  send: (position: DocumentProgressItem, signal: AbortSignal) => Promise<Saved>;
  onSaved: (saved: NonNullable<Saved>) => void;
};

const debounceMs = 600;
const conflictText = "阅读位置已在其他设备更新。重新打开文档可从云端位置继续。";

export type SyncState = {
  error?: string;
  /** Some position has not reached the server. */
  unsynced: boolean;
};

/** Carries the places of one opened book to the server: each is kept at once, the latest is sent when the reader rests. */
export class PositionSync<Saved> extends StoreOwner<SyncState> {
  private pending: DocumentProgressItem | undefined;
  private sending: DocumentProgressItem | undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private saving: Promise<void> | undefined;
  private readonly stopped = new AbortController();

  constructor(private readonly options: SyncOptions<Saved>) {
    super({ unsynced: false });
  }

  /** The position that the server does not have yet, if any. */
  get waiting() {
    return this.pending ?? this.sending;
  }
  get isStopped() {
    return this.stopped.signal.aborted;
  }

  take({ locator, fraction }: Pick<OriginalReaderLocation, "locator" | "fraction">) {
    const { documentId, ownerId, session, queue } = this.options;
    const percent = Math.round(fraction * 100);
    const position: DocumentProgressItem = { kind: "document", documentId, ebookLocator: locator, percent };
    if (!ownerId || !queue.stage(ownerId, position, session)) return;
    this.pending = position;
    this.change({ unsynced: true });
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.save(), debounceMs);
  }

  /** Completes when all that waits has been tried. A save under way takes up what came meanwhile. */
  save(): Promise<void> {
    clearTimeout(this.timer);
    this.saving ??= this.sendPending().finally(() => {
      this.saving = undefined;
    });
    return this.saving;
  }

  stop() {
    clearTimeout(this.timer);
    this.stopped.abort();
  }

  private async sendPending() {
    const { documentId, ownerId, session, queue, send, onSaved } = this.options;
    try {
      await withReaderProgressDeadline(async (signal) => {
        while (this.pending && !signal.aborted) {
          const next = this.pending;
          this.sending = next;
          this.pending = undefined;
          if (!ownerId) throw new Error("A session is required to save reading progress");
          const saved = await queue.save(ownerId, documentId, () => send(next, signal), next, signal);
          if (signal.aborted) return;
          this.sending = undefined;
          this.change({ error: session.conflicted ? conflictText : undefined });
          if (saved) onSaved(saved);
        }
      }, this.stopped.signal);
      this.change({ unsynced: this.pending !== undefined });
    } catch (error) {
      if (this.isStopped) return;
      // A book that has been deleted has no place to keep, and nothing to hold its reader back for.
      const isLost = isGone(error);
      this.pending = isLost ? undefined : (this.pending ?? this.sending);
      this.sending = undefined;
      this.change({ unsynced: !isLost, error: failureText(error, "阅读位置未能同步。") });
    }
  }
}
