import type { MaterialKind } from "../../src/model/material-kind";
import type { SeedContext } from "../world";

export type UploadKind = "media" | "document";

/** A place that was reserved for one file. */
export type ImportUpload = {
  objectKey: string;
  ownerId: string;
  kind: UploadKind;
  fileHash: string;
  fileName: string;
  fileSize: number;
  contentType: string;
  /** Whether an import was made of it. */
  submitted: boolean;
};

export type ImportTask = {
  id: string;
  ownerId: string;
  kind: MaterialKind;
  title: string;
  /** "video" or "audio"; "book" or "article". */
  type: string;
  status: "pending" | "processing" | "succeeded" | "failed" | "timeout";
  createdAt: string;
  /** When the present step began, in milliseconds; null for samples, which never go on. */
  since: number | null;
  /** The uploaded file, or the canonical address of the video. */
  source: { objectKey: string } | { url: string };
  /** Of the credit account's imports. */
  creditItemId: string | null;
  percent: number | null;
  failure: { step: string; code: string; message: string | null } | null;
  resourceId: string | null;
  /** Documents only. */
  format: string | null;
  /** The stored picture from within the book. */
  cover: string | null;
};

/** Files of the cloud drive that one press on a card in a conversation took over. */
export type CardImport = {
  ownerId: string;
  attemptId?: string;
  card?: { messageId: string; toolCallId: string };
  createdAt: number;
  state: "pending" | "done";
  /** Each became a task or was refused with a message. */
  files: { fsId: string; taskId?: string; message?: string }[];
};

export type ImportRecords = { uploads: ImportUpload[]; tasks: ImportTask[]; cards: CardImport[] };

/** One of every kind that a learner may come back to. */
export function seedImports({ now }: SeedContext): ImportRecords {
  const sample = (hours: number) => ({
    ownerId: "usr_learner",
    createdAt: new Date(now - hours * 3_600_000).toISOString(),
    since: null,
    source: { url: "" },
    creditItemId: null,
    percent: null,
    failure: null,
    resourceId: null,
    format: null,
    cover: null,
  });
  return {
    uploads: [],
    cards: [],
    tasks: [
      {
        ...sample(0.2),
        id: "eim_sample1",
        kind: "episode",
        title: "Lecture 4: Rivers and Deltas",
        type: "video",
        status: "processing",
        percent: 35,
      },
      {
        ...sample(20),
        id: "dim_sample1",
        kind: "document",
        title: "The Glass Harbour.azw3",
        type: "book",
        status: "failed",
        format: "azw3",
        failure: { step: "转换电子书", code: "CALIBRE_DRM", message: null },
      },
      {
        ...sample(144),
        id: "eim_sample2",
        kind: "episode",
        title: "Team call, Tuesday",
        type: "audio",
        status: "succeeded",
        resourceId: "epi_own1",
      },
    ],
  };
}
