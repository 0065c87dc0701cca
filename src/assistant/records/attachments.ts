import { z } from "zod";
import { ebookChecksumSchema } from "@/model/ebook-locator";

export const zavImageTypes = ["image/jpeg", "image/png", "image/webp", "image/gif"] as const;
export const zavImageMaxBytes = 5_242_880;
export const zavMessageMaxImages = 4;
/** What the server hands to a model of all that a conversation holds. */
export const zavHistoryMaxImages = 8;
export const zavHistoryMaxImageBytes = 20_971_520;

const mediaType = z.enum(zavImageTypes);
const size = z.int().min(1).max(zavImageMaxBytes);

/** A picture that the server keeps. */
export const zavAttachmentSchema = z.object({
  id: z.string().min(1).max(100),
  filename: z.string().min(1).max(255),
  mediaType,
  size,
});
export type ZavAttachment = z.infer<typeof zavAttachmentSchema>;

/** A picture that others may read, with what proves it unchanged. */
export const zavAttachmentPreviewSchema = z.object({
  mediaType,
  size,
  url: z.url({ protocol: /^https$/ }),
  sha256: ebookChecksumSchema,
});

export const zavAttachmentPartSchema = z.object({
  type: z.literal("data-zav-attachment"),
  data: zavAttachmentSchema,
});
type ZavAttachmentPart = z.infer<typeof zavAttachmentPartSchema>;

export const zavAttachmentPart = (data: ZavAttachment): ZavAttachmentPart => ({
  type: "data-zav-attachment",
  data,
});
