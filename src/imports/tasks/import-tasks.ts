import { z } from "zod";
import { listOf } from "@/model/list-of";
import { materialKinds } from "@/model/material-kind";

const text = z.string().nullish().catch(undefined);
const cover = z.object({ coverUrl: text, format: text }).nullish().catch(undefined);

const importTaskSchema = z.object({
  kind: z.enum(materialKinds),
  id: z.string(),
  title: z.string(),
  /** Of episodes: "audio", or else a video. */
  type: text,
  /** "succeeded", "partial_failed", "failed" and "timeout" are final. */
  status: z.string(),
  createdAt: z.string(),
  /** The material that came of it. */
  resourceId: text,
  canRetry: z.boolean().catch(false),
  currentJobName: text,
  steps: z.array(z.looseObject({ label: text, errorCode: z.unknown() })).catch([]),
  errorMessage: text,
  progress: z.object({ percent: z.number() }).nullish().catch(undefined),
  credit: z
    .object({
      item: z.object({ status: z.string() }),
      /** In microcredits. */
      operation: z.object({ quotedAmount: z.number() }).nullish().catch(undefined),
    })
    .nullish()
    .catch(undefined),
  document: cover,
  documentImport: cover,
});
export type ImportTask = z.infer<typeof importTaskSchema>;

export const importTaskListSchema = z.object({ list: listOf(importTaskSchema), total: z.number() });

/** Episode and document imports number their tasks apart. */
export const importTaskName = ({ kind, id }: Pick<ImportTask, "kind" | "id">) => `${kind}:${id}`;

const failures = ["partial_failed", "failed", "timeout"];
export const importHasFailed = (status: string) => failures.includes(status);

export const importIsPending = ({ status }: Pick<ImportTask, "status">) =>
  status !== "succeeded" && !importHasFailed(status);

/** What has succeeded is material, and deleted as such. */
export const canDeletePersonalImport = importHasFailed;

/** Its material was deleted, or is not there yet. */
export const lacksMaterial = ({ status, resourceId }: Pick<ImportTask, "status" | "resourceId">) =>
  status === "succeeded" && !resourceId;

const knownImportSchema = z.object({ id: z.string(), created: z.literal(false) });
/** The server keeps one import of each file and link. Gives the one that it answered with in place of a new one. */
export const knownImportId = (answer: unknown) => knownImportSchema.safeParse(answer).data?.id;

/** Each task once, the newest first. */
export function sortedImportTasks(tasks: readonly ImportTask[]) {
  const known = new Map(tasks.map((task) => [importTaskName(task), task]));
  return [...known.values()].sort(
    (a, b) =>
      Date.parse(b.createdAt) - Date.parse(a.createdAt) || importTaskName(a).localeCompare(importTaskName(b)),
  );
}

/** Changes whenever another task has brought material or has ended. */
export const finishedTasksSignature = (tasks: readonly ImportTask[]) =>
  tasks
    .filter((task) => task.resourceId || !importIsPending(task))
    .map(({ kind, id, status, resourceId, credit }) =>
      [kind, id, status, resourceId, credit?.item.status].join(":"),
    )
    .sort()
    .join("|");
