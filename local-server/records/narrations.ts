import type { Catalogue } from "./catalogue";
import type { PerUser } from "./per-user";

/** A book read aloud by one voice, as far as somebody has paid for it; every reader of the book may listen. */
export type Narration = {
  id: string;
  documentId: string;
  voice: string;
  /** Places of the chapters in the book. */
  chapters: number[];
};

/** Where a learner stopped listening. */
export type ListeningPlace = { audioId: string; paragraphId: string; seconds: number; updatedAt: string };

export type NarrationRecords = { audios: Narration[]; places: PerUser<ListeningPlace[]> };

/** The sample book comes with its first chapter; the cover before it has nothing to read. */
export function seedNarrations({ catalogue }: { catalogue: Catalogue }): NarrationRecords {
  const book = catalogue.documents.find(({ format }) => format === "epub");
  const first = book && { id: "nar_sample", documentId: book.id, voice: "loongemily_v3", chapters: [1] };
  return { audios: first ? [first] : [], places: {} };
}
