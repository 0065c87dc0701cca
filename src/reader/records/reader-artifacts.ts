import { z } from "zod";
import { listOf } from "@/model/list-of";

const text = z.string().nullish();
const page = z.number().nullish();
const artifact = z.object({ url: z.string(), checksum: z.string(), setChecksum: z.string() });

/** Where the server keeps the records of a text document. */
export const documentReaderArtifactsSchema = z.object({
  source: artifact,
  cues: artifact.extend({ sourceChecksum: z.string() }).nullish(),
  /** True while the server has cut no sentences yet. */
  cuesUnavailable: z.boolean().nullish(),
  translation: artifact.nullish(),
  translationUnavailable: z.boolean().nullish(),
  /** Ready addresses for each section; without them the addresses follow from the object keys. */
  readerSections: z
    .array(z.object({ id: z.string(), source: text, cues: text, translation: text }))
    .nullish(),
  mediaBaseUrl: text,
  sections: listOf(z.object({ sectionId: z.string(), title: text, pageStart: page, pageEnd: page })),
});
export type DocumentReaderArtifacts = z.infer<typeof documentReaderArtifactsSchema>;
