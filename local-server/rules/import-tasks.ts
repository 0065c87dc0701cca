/*
 * Runs imports in steps that move on only when the list is asked for. startImport and retryImport
 * open a credit item and start the task's clock; importTasks then takes each task with a running
 * clock through measuring, paying and making. The task and its credit item are separate records
 * joined by creditItemId, and the item's status decides which step comes next. The field since
 * holds the start of the present step, and null there means that no work is left.
 */
import { randomUUID } from "node:crypto";
import type { ImportTask } from "../records/imports";
import { type LearnerContext, refusal } from "../trpc";
import { quoteImport, settleImport } from "./credit-charges";
import { availableCredits, creditAccount, type ImportItem } from "./credits";
import { fetchVideo, ImportFailure, importedDocument, importedEpisode } from "./import-material";
import type { ImportContext } from "./import-uploads";

type Kind = ImportTask["kind"];

/** How long the steps take, in generation delays. */
const measuringTime = 2;
/**
 * This runs from the payment, not from the start of the import. With a generation delay of 500 ms,
 * measuring takes 1 second and processing 2 more.
 */
const processingTime = 4;

const ownTasks = ({ world, user }: LearnerContext, kind: Kind) =>
  world.imports.tasks.filter((task) => task.ownerId === user.id && task.kind === kind);

const account = ({ world, user, now }: LearnerContext) =>
  creditAccount(world.credits, user.id, new Date(now()));

/**
 * A task without a resource has null here, which matches no material.
 */
const resourceExists = ({ world }: LearnerContext, { resourceId }: ImportTask) =>
  [...world.ownMaterial.episodes, ...world.ownMaterial.documents].some(({ id }) => id === resourceId);

const sourceName = ({ source }: Pick<ImportTask, "source">) =>
  "objectKey" in source ? source.objectKey : source.url;

/**
 * Every try gets a credit item of its own. After a retry the task points to the new item, and the
 * failed one stays in the account.
 */
function beginWork(context: LearnerContext, task: ImportTask) {
  const item: ImportItem = {
    id: `import_${randomUUID()}`,
    label: task.title,
    type: task.kind === "document" ? "document" : "media",
    status: "measuring",
    measuredAmount: null,
    operationId: null,
  };
  account(context).imports.push(item);
  Object.assign(task, { status: "pending", since: context.now(), creditItemId: item.id, failure: null });
}

type NewTask = Pick<ImportTask, "kind" | "title" | "type" | "source"> & { format?: string };

/** Begins an import, or finds the one that the same file or video has already. */
export function startImport(context: LearnerContext, draft: NewTask) {
  if (context.world.credits.mode !== "credits")
    throw refusal("PRECONDITION_FAILED", "Imports are paused.", { appErrorCode: "CREDITS_PAUSED" });
  // A failed import, or one whose material has since been removed, does not count as known, so the
  // same file can be imported again.
  const known = ownTasks(context, draft.kind).find(
    (task) =>
      sourceName(task) === sourceName(draft) &&
      (["pending", "processing"].includes(task.status) || resourceExists(context, task)),
  );
  if (known) return { id: known.id, created: false };
  const mark = draft.kind === "episode" ? "eim" : "dim";
  // The hyphens go, and the single underscore left parts the mark from the number, which the
  // material's id takes over.
  const task: ImportTask = {
    ...draft,
    id: `${mark}_${randomUUID().replaceAll("-", "")}`,
    ownerId: context.user.id,
    createdAt: new Date(context.now()).toISOString(),
    status: "pending",
    since: null,
    creditItemId: null,
    percent: null,
    failure: null,
    resourceId: null,
    format: draft.format ?? null,
    cover: null,
  };
  // This sets the clock and the credit item, without which advance would leave the task alone.
  beginWork(context, task);
  context.world.imports.tasks.push(task);
  return { id: task.id, created: true };
}

/**
 * Runs twice for a task that succeeds: the first result only gives the amount to price and the
 * cover, the second is kept.
 */
async function makeMaterial(context: ImportContext, task: ImportTask) {
  if ("url" in task.source) return fetchVideo(task.source.url);
  const { objectKey } = task.source;
  return task.kind === "document"
    ? importedDocument(context, task, objectKey)
    : importedEpisode(context, task, objectKey);
}

/** Carries one task as far as its time allows: it is measured, priced, paid for and made. */
async function advance(context: ImportContext, task: ImportTask) {
  const { generationDelay, world } = context;
  const item = account(context).imports.find(({ id }) => id === task.creditItemId);
  if (!item || task.since === null) return;
  // The clock is read afresh at each call, so once payment resets since, the same function counts
  // from the payment.
  const passed = (steps: number) => context.now() >= (task.since ?? 0) + steps * generationDelay;
  if (item.status === "measuring") {
    if (!passed(measuringTime)) return;
    const material = await makeMaterial(context, task);
    // Documents are priced by their words, episodes by their seconds.
    const amount = "wordCount" in material ? material.wordCount : material.duration;
    if ("wordCount" in material) task.cover = material.cover;
    quoteImport(account(context), new Date(context.now()), item, amount);
  }
  // This is no else branch: a task just measured can be paid for in the same call if quoting has
  // left its item "quoted".
  if (item.status === "quoted") {
    const operation = account(context).operations.find(({ id }) => id === item.operationId);
    const price = operation?.quote?.quotedAmount ?? 0;
    // With too few credits nothing changes and the clock keeps running, so the next look tries
    // again.
    if (availableCredits(account(context), new Date(context.now())) < price) return;
    item.status = "running";
    Object.assign(task, { status: "processing", since: context.now() });
  }
  if (!passed(processingTime)) {
    // With a delay of 500 ms, a look 500 ms after the payment gives 500 / 2000, so 25 percent.
    task.percent = Math.round(((context.now() - task.since) / (processingTime * generationDelay)) * 100);
    return;
  }
  const material = await makeMaterial(context, task);
  if ("wordCount" in material) world.ownMaterial.documents.push(material);
  else world.ownMaterial.episodes.push(material);
  // Settling waits until the material is made and stored: if making it throws, this line is not
  // reached and the task fails instead.
  settleImport(account(context), new Date(context.now()), item);
  const title = "wordCount" in material ? material.title : material.name;
  Object.assign(task, { status: "succeeded", since: null, resourceId: material.id, title });
}

/**
 * Holds the work in progress by task id. Two looks at the same time share one promise; otherwise
 * both could add the same material and settle it twice.
 */
const underWay = new Map<string, Promise<void>>();

function advanceOnce(context: ImportContext, task: ImportTask) {
  // Turns an error into the task's own state instead of passing it on, so one failed import does
  // not spoil the whole list. The clock stops, and the credit item fails along with the task.
  const fail = (error: unknown) => {
    const { step, code, message } =
      error instanceof ImportFailure ? error : new ImportFailure("处理", "INTERNAL", String(error));
    Object.assign(task, { status: "failed", since: null, failure: { step, code, message: message || null } });
    const item = account(context).imports.find(({ id }) => id === task.creditItemId);
    if (item) item.status = "failed";
  };
  const work =
    underWay.get(task.id) ??
    advance(context, task)
      .catch(fail)
      .finally(() => underWay.delete(task.id));
  // The clean-up in finally runs later than this line even if advance returns at once, so no
  // finished work stays in the map.
  underWay.set(task.id, work);
  return work;
}

/** The learner's imports as they stand now, the newest first. Work goes on whenever somebody looks. */
export async function importTasks(context: ImportContext, kind: Kind) {
  const tasks = ownTasks(context, kind);
  await Promise.all(tasks.filter(({ since }) => since !== null).map((task) => advanceOnce(context, task)));
  // The creation times are ISO strings in UTC, so their text order is their order in time.
  return [...tasks].sort((a, b) => b.createdAt.localeCompare(a.createdAt));
}

/**
 * Another learner's import, or one of the other kind, is refused just like an unknown id.
 */
function requireTask(context: LearnerContext, kind: Kind, id: string) {
  const task = ownTasks(context, kind).find((candidate) => candidate.id === id);
  if (!task) throw refusal("NOT_FOUND", "There is no such import");
  return task;
}

const hasFailed = ({ status }: ImportTask) => status === "failed" || status === "timeout";
const canRetry = (task: ImportTask) => hasFailed(task) && sourceName(task) !== "";

export function retryImport(context: LearnerContext, kind: Kind, id: string) {
  const task = requireTask(context, kind, id);
  if (!canRetry(task)) throw refusal("PRECONDITION_FAILED", "This import cannot be repeated");
  // The task keeps its id and creation time, so it stays at its place in the list.
  beginWork(context, task);
}

export function deleteImport(context: LearnerContext, kind: Kind, id: string) {
  const task = requireTask(context, kind, id);
  // A success whose material is gone may be cleared away; a pending or processing task may not.
  const isLeftOver = task.status === "succeeded" && !resourceExists(context, task);
  if (!hasFailed(task) && !isLeftOver)
    throw refusal("PRECONDITION_FAILED", "Only imports without material can be deleted");
  const { imports } = context.world;
  imports.tasks = imports.tasks.filter((other) => other !== task);
}

export function importTaskReply(context: LearnerContext, task: ImportTask) {
  const { id, kind, title, type, status, createdAt, resourceId, percent, failure, format, cover } = task;
  const { imports, operations } = account(context);
  const item = imports.find((candidate) => candidate.id === task.creditItemId);
  const quote = operations.find((operation) => operation.id === item?.operationId)?.quote;
  const picture = { coverUrl: cover && `/api/document-imports/${id}/cover`, format };
  // The resource id is given only while the material exists, so the app gets no link to something
  // removed. A percent of 0 still counts as progress, only null does not, and the quote is left
  // out until the item has an operation.
  return {
    id,
    kind,
    title,
    type,
    status,
    createdAt,
    resourceId: resourceExists(context, task) ? resourceId : null,
    canRetry: canRetry(task),
    currentJobName: null,
    steps: failure ? [{ label: failure.step, errorCode: failure.code }] : [],
    errorMessage: failure?.message ?? null,
    progress: status === "processing" && percent !== null ? { percent } : null,
    credit: item
      ? { item: { status: item.status }, operation: quote && { quotedAmount: quote.quotedAmount } }
      : null,
    document: kind === "document" && resourceId ? picture : null,
    documentImport: kind === "document" ? picture : null,
  };
}
