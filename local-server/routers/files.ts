/*
 * Gives out a signed address for uploading one picture and the public address that belongs to the
 * same path, and carries the upload procedures for imports.
 */
import { randomUUID } from "node:crypto";
import { z } from "zod";
import { signedUploadUrl } from "../http/signed-urls";
import { protectedProcedure, refusal, router } from "../trpc";
import { importUploadProcedures } from "./files-imports";

const largestImage = 10 * 1024 * 1024;

export const filesRouter = router({
  ...importUploadProcedures,

  /** A place for one picture. */
  createUpload: protectedProcedure
    .input(
      z.object({
        fileHash: z.string().regex(/^[0-9a-f]{64}$/),
        fileName: z.string().regex(/\.(jpe?g|png|gif|webp)$/i),
        fileSize: z.int().min(1),
      }),
    )
    .mutation(({ ctx, input: { fileHash, fileName, fileSize } }) => {
      // Exactly 10,485,760 bytes still pass. The limit is checked here and not in the schema, so
      // that the client gets PAYLOAD_TOO_LARGE instead of a general input error.
      if (fileSize > largestImage) throw refusal("PAYLOAD_TOO_LARGE", "The picture is too large");
      // "Photo.JPG" gives "jpg". The schema has made sure that there is a dot.
      const extension = fileName.slice(fileName.lastIndexOf(".") + 1).toLowerCase();
      const path = `generic-files/fil_${randomUUID().replaceAll("-", "")}/${fileHash}.${extension}`;
      // The same hash in another notation: 64 hexadecimal digits are 32 bytes, or 44 characters in
      // base64.
      const checksumSha256 = Buffer.from(fileHash, "hex").toString("base64");
      return {
        uploadSignedUrl: signedUploadUrl(ctx, path, checksumSha256),
        checksumSha256,
        file: { path },
        publicUrl: `${ctx.origin}/public/${path}`,
      };
    }),
});
