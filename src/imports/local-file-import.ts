import type { KeyValueStore } from "@/platform/key-value-store";
import { createListeners } from "@/platform/listeners";
import { importFailureText } from "./import-failure-text";
import {
  type LocalImportReceipt,
  LocalImportSubmissionUnknown,
  localImportReceiptKey,
  type PendingSubmission,
  readLocalImportReceipt,
} from "./import-receipt";
import type { LocalSubmissionStatus } from "./local-submission";
import type { SubmissionLock } from "./submission-lock";
import type { LocalImportOutcome, LocalImportProgress, LocalImportRequest } from "./upload-local-import";
import {
  isMarkdownFile,
  type LocalDocumentType,
  type LocalImportAsset,
  validateLocalImportFile,
} from "./upload-rules";

type StatusRead = (receipt: LocalImportReceipt, signal: AbortSignal) => Promise<LocalSubmissionStatus>;

export type LocalFileImportServices = {
  userId: string;
  store: Pick<KeyValueStore, "getItem" | "setItem" | "removeItems">;
  /** Shared by all sources of the screen. */
  lock: SubmissionLock;
  upload: (request: LocalImportRequest) => Promise<LocalImportOutcome>;
  readStatus: StatusRead;
  resume: StatusRead;
  refreshTasks: () => unknown;
  /** Copies a file that another app has lent. */
  takeCopy: (uri: string, name: string) => Promise<{ staging: string; uri: string; size: number }>;
  /** Deletes the copy of a shared or chosen file. */
  removeStaging: (folder: string) => Promise<void>;
};

export type LocalFileImportState = {
  file?: LocalImportAsset;
  /** A chosen file is being copied, which takes a while for a film or one that lies in a cloud. */
  copying: boolean;
  documentType: LocalDocumentType;
  progress?: LocalImportProgress;
  /** What the server answered to the file imported last, until another one is chosen. */
  imported?: LocalImportOutcome;
  /** Copy that says what went wrong; empty for nothing. */
  message: string;
  uploading: boolean;
  /** Whether an earlier submission may be pending is known only from then on. */
  receiptRead: boolean;
  /** A submission whose outcome nobody has seen. As long as there is one, nothing else is uploaded. */
  uncertain: PendingSubmission | null;
  /** The server holds the uploaded file and waits for its submission. */
  resumable: boolean;
  checking: boolean;
  /** The upload whose automatic check has ended. */
  checkedKey?: string;
};

const nothingChosen = { file: undefined, progress: undefined, imported: undefined, message: "" };
const unconfirmed = "暂时无法确认提交结果，请检查网络后重试。";

/** Imports one file at a time, and remembers across restarts what may have become of it. */
export class LocalFileImport {
  private state: LocalFileImportState = {
    ...nothingChosen,
    copying: false,
    documentType: "book",
    uploading: false,
    receiptRead: false,
    uncertain: null,
    resumable: false,
    checking: false,
  };
  private readonly listeners = createListeners();
  private readonly receiptKey: string;
  private staging?: string;
  private readings = 0;
  private choices = 0;
  private operation?: AbortController;
  private automaticCheck?: AbortController;

  constructor(private readonly services: LocalFileImportServices) {
    this.receiptKey = localImportReceiptKey(services.userId);
  }

  readonly subscribe = this.listeners.subscribe;
  readonly current = () => this.state;

  private set(change: Partial<LocalFileImportState>) {
    this.state = { ...this.state, ...change };
    this.listeners.notify();
  }

  /** Looks for a submission that an earlier run of the app left behind. */
  async readReceipt() {
    const reading = ++this.readings;
    this.set({ message: "" });
    try {
      const pending = readLocalImportReceipt(await this.services.store.getItem(this.receiptKey));
      if (reading !== this.readings) return;
      this.set({ receiptRead: true });
      this.keepUncertain(pending);
    } catch {
      if (reading === this.readings) this.set({ message: "提交记录读取失败，请重试。" });
    }
  }

  /** Ends what can be ended; a submission that has begun runs on. */
  close() {
    this.readings++;
    this.choices++;
    this.operation?.abort();
    this.automaticCheck?.abort();
    this.dropStaging();
  }

  /** Stops the upload or check that runs now. */
  abort() {
    this.operation?.abort();
  }

  /** Takes up a file of the picker's. Throws the reason when it cannot be imported. */
  async choose(file: LocalImportAsset) {
    // In a browser the page itself holds the file.
    if (file.uri.startsWith("blob:")) return this.adopt(file);
    // Not every app knows the size of what it lends; the copy does.
    validateLocalImportFile({ ...file, size: file.size ?? 1 });
    const choice = ++this.choices;
    // Meanwhile the learner may leave, or share another file.
    const isCurrent = () => choice === this.choices;
    this.set({ copying: true });
    try {
      const { staging, ...copy } = await this.services.takeCopy(file.uri, file.name);
      if (isCurrent()) this.adopt({ ...file, ...copy }, staging);
      else this.discard(staging);
    } catch (error) {
      if (isCurrent()) throw error;
    } finally {
      this.set({ copying: false });
    }
  }

  /** Throws the reason when the file cannot be imported. Then its copy is deleted, and all else stays as it was. */
  adopt(file: LocalImportAsset, staging?: string) {
    try {
      validateLocalImportFile(file);
    } catch (error) {
      this.discard(staging);
      throw error;
    }
    this.choices++;
    this.dropStaging();
    this.staging = staging;
    this.set({ ...nothingChosen, file, documentType: isMarkdownFile(file.name) ? "article" : "book" });
  }

  /** After a choice that failed the file chosen before is gone, too: nobody could tell which one is meant. */
  refuseChoice(error: unknown) {
    this.dropStaging();
    this.set({ ...nothingChosen, message: importFailureText(error, "文件选择失败，请重试。") });
  }

  setDocumentType(documentType: LocalDocumentType) {
    this.set({ documentType });
  }

  remove() {
    if (this.services.lock.taken) return;
    this.dropStaging();
    this.set(nothingChosen);
  }

  async submit() {
    const { file, uncertain, receiptRead } = this.state;
    if (!file || uncertain || !receiptRead) return;
    await this.services.lock.run(async () => {
      this.set({ uploading: true, message: "", progress: undefined });
      try {
        await this.upload(file);
      } finally {
        this.operation = undefined;
        this.set({ uploading: false });
      }
    });
  }

  private async upload(file: LocalImportAsset) {
    const { store, upload } = this.services;
    const operation = new AbortController();
    this.operation = operation;
    try {
      await store.setItem(this.receiptKey, file.name);
    } catch {
      return this.set({ message: "提交记录保存失败，请重试；文件尚未上传。" });
    }
    let receipt: LocalImportReceipt | undefined;
    try {
      const imported = await upload({
        asset: file,
        documentType: this.state.documentType,
        signal: operation.signal,
        onProgress: (progress) => this.set({ progress }),
        onReadyToFinalize: async (ready) => {
          await store.setItem(this.receiptKey, JSON.stringify(ready));
          receipt = ready;
        },
      });
      this.dropStaging();
      this.set({ ...nothingChosen, imported });
    } catch (error) {
      if (error instanceof LocalImportSubmissionUnknown) {
        this.keepUncertain({ fileName: error.fileName, receipt });
        return void this.services.refreshTasks();
      }
      this.set({ message: importFailureText(error, "本地上传失败，请重试。") });
    }
    try {
      await store.removeItems([this.receiptKey]);
    } catch {
      this.keepUncertain({ fileName: file.name, receipt });
      this.set({ message: "提交记录清理失败，请先检查任务再重新选择。" });
    }
  }

  private keepUncertain(uncertain: PendingSubmission | null) {
    this.automaticCheck?.abort();
    this.set({ uncertain, resumable: false, checkedKey: undefined });
    if (uncertain?.receipt) void this.checkAutomatically(uncertain.receipt);
  }

  private async checkAutomatically(receipt: LocalImportReceipt) {
    const check = new AbortController();
    this.automaticCheck = check;
    try {
      const status = await this.services.readStatus(receipt, check.signal);
      if (check.signal.aborted) return;
      if (status === "submitted") await this.settle();
      else this.set({ resumable: status === "pending" });
    } catch {
      if (check.signal.aborted) return;
      this.set({ message: unconfirmed });
    }
    this.set({ checkedKey: receipt.objectKey });
  }

  /** Asks the server about the uncertain submission; `resume` submits the uploaded file if nobody has done so yet. */
  async check(resume = false) {
    const receipt = this.state.uncertain?.receipt;
    if (!receipt) return void this.services.refreshTasks();
    await this.services.lock.run(async () => {
      const operation = new AbortController();
      this.operation = operation;
      this.set({ checking: true });
      try {
        const read = resume ? this.services.resume : this.services.readStatus;
        const status = await read(receipt, operation.signal);
        if (operation.signal.aborted) return;
        if (status === "submitted") return await this.settle();
        const message = status === "unavailable" ? "找不到上传记录，请重新选择文件。" : "";
        this.set({ resumable: status === "pending", message });
      } catch {
        if (!operation.signal.aborted) this.set({ message: unconfirmed });
      } finally {
        this.operation = undefined;
        this.set({ checking: false });
      }
    });
  }

  /** The import exists: nothing is left to remember. */
  private async settle() {
    await this.services.store.removeItems([this.receiptKey]);
    this.dropStaging();
    this.set({ ...nothingChosen, uncertain: null, resumable: false });
    void this.services.refreshTasks();
  }

  /** Gives the uncertain submission up. True when another file may be chosen now. */
  async forget() {
    try {
      await this.services.store.removeItems([this.receiptKey]);
    } catch {
      this.set({ message: "提交记录清理失败，请重试。" });
      return false;
    }
    this.dropStaging();
    this.set({ ...nothingChosen, uncertain: null, resumable: false });
    return true;
  }

  private dropStaging() {
    this.discard(this.staging);
    this.staging = undefined;
  }

  private discard(staging: string | undefined) {
    // A copy that stays behind is removed with the next one.
    if (staging) this.services.removeStaging(staging).catch(() => {});
  }
}
