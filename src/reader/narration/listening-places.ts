import { StoreOwner } from "@/platform/store";

/** How far a learner has listened to a narration. */
export type ListeningPlace = { documentId: string; audioId: string; paragraphId: string; seconds: number };

export type ListeningPlaceServices = {
  send: (place: ListeningPlace) => Promise<unknown>;
  /** Whether the learner who listened is still the one who is signed in. */
  isSameAccount: () => boolean;
};

type PlacesState = {
  /** By the id of the narration. */
  latest: ReadonlyMap<string, ListeningPlace>;
  /** The narrations whose newest place could not be saved. */
  failed: ReadonlySet<string>;
};

/** Sends places one after another, so that an older one never arrives last, and leaves out those that are overtaken. */
export class ListeningPlaces extends StoreOwner<PlacesState> {
  private queue = Promise.resolve();

  constructor(private readonly services: ListeningPlaceServices) {
    super({ latest: new Map(), failed: new Set() });
  }

  readonly save = (place: ListeningPlace) => {
    if (!this.services.isSameAccount()) return;
    this.change({ latest: new Map(this.state.latest).set(place.audioId, place) });
    this.queue = this.queue.then(() => this.send(place));
  };

  readonly retry = () => {
    for (const audioId of this.state.failed) {
      const place = this.state.latest.get(audioId);
      if (place) this.save({ ...place });
    }
  };

  private async send(place: ListeningPlace) {
    const { audioId } = place;
    const isNewest = () => this.state.latest.get(audioId) === place;
    if (!isNewest() || !this.services.isSameAccount()) return;
    const isSaved = await this.services.send(place).then(
      () => true,
      () => false,
    );
    if (!isNewest()) return;
    const failed = new Set(this.state.failed);
    if (isSaved) failed.delete(audioId);
    else failed.add(audioId);
    this.change({ failed });
  }
}
