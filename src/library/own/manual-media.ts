import { useQueryClient } from "@tanstack/react-query";
import { z } from "zod";
import { cefrLevelSchema } from "@/model/cefr-levels";
import { contentTagListSchema } from "@/model/content-tags";
import { materialLanguages } from "@/model/material-languages";
import { listFrom } from "@/model/record-fields";
import { invalidateFamilies } from "@/server/cache/invalidate-families";
import { invalidateImportData } from "@/server/cache/invalidation";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { mapManagedContent } from "@/server/data/content-records";
import { newestFirst, pageSize } from "@/server/data/list-requests";
import { creatingOnce } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";

const text = z.string().trim();

const seconds = text
  .regex(/^\d+$/, "时长必须是非负整数秒。")
  .transform(Number)
  .refine(Number.isSafeInteger, "时长过大。");

/** The form as it is typed, and what it is checked into. */
export const manualMediaSchema = z.object({
  name: text.min(1, "请填写内容标题。"),
  downloadUrl: text.min(1, "请填写媒体地址。"),
  sourceUrl: text,
  duration: seconds,
  subtitle: text,
  artist: text,
  description: text,
  cover: text,
  type: z.enum(["video", "audio", "book"]),
  language: z.enum(materialLanguages.map(({ value }) => value)),
  level: cefrLevelSchema,
  tags: contentTagListSchema,
  collectionIds: z.array(z.string()),
});
export type ManualMediaForm = z.input<typeof manualMediaSchema>;
export type ManualMediaField = keyof ManualMediaForm;

export const emptyMediaForm: ManualMediaForm = {
  name: "",
  downloadUrl: "",
  sourceUrl: "",
  duration: "",
  subtitle: "",
  artist: "",
  description: "",
  cover: "",
  type: "video",
  language: "english",
  level: "B1",
  tags: [],
  collectionIds: [],
};

/** The first thing that is wrong with each field, as Chinese copy. */
export function manualMediaErrors({ issues }: z.ZodError): Partial<Record<ManualMediaField, string>> {
  const errors: Record<string, string> = {};
  for (const { path, message } of issues) errors[String(path[0])] ??= message;
  return errors;
}

type ManualMedia = Omit<z.output<typeof manualMediaSchema>, "cover"> & {
  cover: string | null;
  coverObjectKey?: string;
};

const createMedia = creatingOnce(
  (media: ManualMedia): Promise<unknown> => trpcClient.episodes.createMine.mutate(media),
  async ({ type, name, downloadUrl, sourceUrl, duration }) => {
    const newest = { page: 1, limit: pageSize, filters: { type }, sort: newestFirst("createdAt") };
    return listFrom(await trpcClient.episodes.listMine.query(newest))
      .map((record) => mapManagedContent(record, "episode"))
      .find(
        (one) =>
          one.title === name &&
          one.downloadUrl === downloadUrl &&
          one.sourceUrl === sourceUrl &&
          one.duration === duration,
      );
  },
  ({ name }) => name,
);

export function useCreateManualMedia() {
  const queryClient = useQueryClient();
  return useSingleMutation({
    mutationFn: createMedia,
    onSuccess: () =>
      Promise.all([invalidateImportData(queryClient), invalidateFamilies(queryClient, ["collections"])]),
  });
}
