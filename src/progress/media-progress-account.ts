import type { StoredEntry } from "@/platform/stored-entry";
import type { MediaProgressItem } from "./media-progress-item";
import type { StoredProgress } from "./stored-progress";

/** What the queue knows of one account while the app runs. */
export type MediaProgressAccount = {
  ownerId: string;
  entry: StoredEntry<StoredProgress>;
  /** One item for each queue key, in the order of sending. */
  pending: Map<string, MediaProgressItem>;
  /** Saves that a reader makes itself. The flush leaves their keys alone. */
  readerWrites: Map<string, Promise<unknown>>;
  /** The latest server version known for an episode; of a document, the latest that a save of ours has made. */
  versions: Map<string, string | null>;
  /**
   * The version that this phone's last save of an item made, the latest at the end. It stays in the store: after a
   * restart, a copy on the phone may know an older one only.
   */
  saved: Map<string, string>;
  /** The version on which a refused position of an episode was based. */
  rejectedEpisodeVersions: Map<string, string | null>;
  inFlight: { key: string; send: Promise<unknown> } | null;
  saving: Promise<void> | null;
};

export const newProgressAccount = (
  ownerId: string,
  entry: StoredEntry<StoredProgress>,
): MediaProgressAccount => ({
  ownerId,
  entry,
  pending: new Map(),
  readerWrites: new Map(),
  versions: new Map(),
  saved: new Map(),
  rejectedEpisodeVersions: new Map(),
  inFlight: null,
  saving: null,
});
