import { createListeners } from "@/platform/listeners";

/** How far a learner has listened to a narration. */
export type ListeningPlace = { documentId: string; audioId: string; paragraphId: string; seconds: number };

export type ListeningPlaceServices = {
  send: (place: ListeningPlace) => Promise<unknown>;
  /** Whether the learner who listened is still the one who is signed in. */
  isSameAccount: () => boolean;
};

/** Sends places one after another, so that an older one never arrives last, and leaves out those that are overtaken. */
export class ListeningPlaces {
  private readonly latest = new Map<string, ListeningPlace>();
  private readonly failed = new Set<string>();
  private readonly listeners = createListeners();
  private queue = Promise.resolve();

  constructor(private readonly services: ListeningPlaceServices) {}

  readonly subscribe = this.listeners.subscribe;

  /** Whether the newest place of some narration could not be saved. */
  readonly hasFailed = () => this.failed.size > 0;

  readonly latestOf = (audioId: string) => this.latest.get(audioId);

  readonly save = (place: ListeningPlace) => {
    if (!this.services.isSameAccount()) return;
    this.latest.set(place.audioId, place);
    this.queue = this.queue.then(() => this.send(place));
  };

  readonly retry = () => {
    for (const audioId of this.failed) {
      const place = this.latest.get(audioId);
      if (place) this.save({ ...place });
    }
  };

  private async send(place: ListeningPlace) {
    const { audioId } = place;
    const isNewest = () => this.latest.get(audioId) === place;
    if (!isNewest() || !this.services.isSameAccount()) return;
    const isSaved = await this.services.send(place).then(
      () => true,
      () => false,
    );
    if (!isNewest()) return;
    if (isSaved) this.failed.delete(audioId);
    else this.failed.add(audioId);
    this.listeners.notify();
  }
}
