import type { KeyValueStore } from "@/platform/key-value-store";
import { StoreOwner } from "@/platform/store";
import { wasRefused } from "@/server/transport/outcomes";
import { importFailureText } from "./import-failure-text";
import {
  type LocalImportReceipt,
  LocalImportSubmissionUnknown,
  localImportReceiptKey,
  readLocalImportReceipt,
} from "./import-receipt";
import { UncertainUpload, type UncertainUploadServices, type UncertainUploadState } from "./uncertain-upload";
import type { LocalImportOutcome, LocalImportProgress, LocalImportRequest } from "./upload-local-import";
import {
  isMarkdownFile,
  type LocalDocumentType,
  type LocalImportAsset,
  validateLocalImportFile,
} from "./upload-rules";

export type LocalFileImportServices = UncertainUploadServices & {
  userId: string;
  store: Pick<KeyValueStore, "getItem" | "setItem" | "removeItems">;
  upload: (request: LocalImportRequest) => Promise<LocalImportOutcome>;
  /** Copies a file that another app has lent. */
  takeCopy: (uri: string, name: string) => Promise<{ staging: string; uri: string; size: number }>;
  /** Deletes the copy of a shared or chosen file. */
  removeStaging: (folder: string) => Promise<void>;
};

export type LocalFileImportState = UncertainUploadState & {
  file?: LocalImportAsset;
  /** A chosen or shared file is being copied, which takes a while for a film or one that lies in a cloud. */
  copying: boolean;
  documentType: LocalDocumentType;
  progress?: LocalImportProgress;
  /** What the server answered to the file imported last, until another one is chosen. */
  imported?: LocalImportOutcome;
  /** Copy that says what went wrong; empty for nothing. */
  message: string;
  /** What the message tells of, if the server's answer. */
  failure?: unknown;
  uploading: boolean;
  /** Whether an earlier submission may be pending is known only from then on. */
  receiptRead: boolean;
};

const nothingChosen = { file: undefined, progress: undefined, imported: undefined, message: "" };

/** Imports one file at a time, and remembers across restarts what may have become of it. */
export class LocalFileImport extends StoreOwner<LocalFileImportState> {
  private readonly receiptKey: string;
  private staging?: string;
  private readings = 0;
  private choices = 0;
  private operation?: AbortController;
  private readonly uncertainUpload: UncertainUpload;

  constructor(private readonly services: LocalFileImportServices) {
    super({
      ...nothingChosen,
      copying: false,
      documentType: "book",
      uploading: false,
      receiptRead: false,
      uncertain: null,
      resumable: false,
      checking: false,
    });
    this.receiptKey = localImportReceiptKey(services.userId);
    this.uncertainUpload = new UncertainUpload(
      services,
      (change) => this.change(change),
      async () => {
        await this.forgetReceipt();
        void services.refreshTasks();
      },
    );
  }

  protected override change(change: Partial<LocalFileImportState>) {
    super.change(change.message === undefined ? change : { failure: undefined, ...change });
  }

  /** Looks for a submission that an earlier run of the app left behind. */
  async readReceipt() {
    const reading = ++this.readings;
    this.change({ message: "" });
    try {
      const pending = readLocalImportReceipt(await this.services.store.getItem(this.receiptKey));
      if (reading !== this.readings) return;
      this.change({ receiptRead: true });
      this.uncertainUpload.keep(pending);
    } catch {
      if (reading === this.readings) this.change({ message: "提交记录读取失败，请重试。" });
    }
  }

  /** Ends what can be ended; a submission that has begun runs on. */
  close() {
    this.readings++;
    this.choices++;
    this.operation?.abort();
    this.uncertainUpload.close();
    this.dropStaging();
  }

  /** Stops the upload that runs now. */
  abort() {
    this.operation?.abort();
  }

  /** Takes up a file of the picker's. Throws the reason when it cannot be imported. */
  async choose(file: LocalImportAsset) {
    // In a browser the page itself holds the file.
    if (file.uri.startsWith("blob:")) return this.adopt(file);
    // Not every app knows the size of what it lends; the copy does.
    validateLocalImportFile({ ...file, size: file.size ?? 1 });
    const copying = this.awaitCopy();
    try {
      const { staging, ...copy } = await this.services.takeCopy(file.uri, file.name);
      if (copying.isCurrent()) this.adopt({ ...file, ...copy }, staging);
      else this.discard(staging);
    } catch (error) {
      if (copying.isCurrent()) throw error;
    } finally {
      copying.end();
    }
  }

  /** Nothing is submitted until the file is adopted, or its copying has ended otherwise. */
  awaitCopy() {
    const choice = ++this.choices;
    // Meanwhile the learner may leave, or share another file.
    const isCurrent = () => choice === this.choices;
    this.change({ copying: true });
    return { isCurrent, end: () => void (isCurrent() && this.change({ copying: false })) };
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
    const documentType = isMarkdownFile(file.name) ? "article" : "book";
    this.change({ ...nothingChosen, copying: false, file, documentType });
  }

  /** A failed choice drops the file chosen before it, too, or the learner could not tell which one will be imported. */
  refuseChoice(error: unknown) {
    this.dropStaging();
    this.change({ ...nothingChosen, message: importFailureText(error, "文件选择失败，请重试。") });
  }

  setDocumentType(documentType: LocalDocumentType) {
    this.change({ documentType });
  }

  remove() {
    if (this.services.lock.getState()) return;
    this.dropStaging();
    this.change(nothingChosen);
  }

  async submit() {
    const { file, copying, uncertain, receiptRead } = this.state;
    // The file of before is not what the learner waits for.
    if (!file || copying || uncertain || !receiptRead) return;
    await this.services.lock.run("local", async () => {
      this.change({ uploading: true, message: "", progress: undefined });
      try {
        await this.upload(file);
      } finally {
        this.operation = undefined;
        this.change({ uploading: false });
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
      return this.change({ message: "提交记录保存失败，请重试；文件尚未上传。" });
    }
    let receipt: LocalImportReceipt | undefined;
    try {
      const imported = await upload({
        asset: file,
        documentType: this.state.documentType,
        signal: operation.signal,
        onProgress: (progress) => this.change({ progress }),
        onReadyToFinalize: async (ready) => {
          await store.setItem(this.receiptKey, JSON.stringify(ready));
          receipt = ready;
        },
      });
      this.dropStaging();
      this.change({ ...nothingChosen, imported });
    } catch (error) {
      if (error instanceof LocalImportSubmissionUnknown) {
        this.uncertainUpload.keep(receipt ?? { fileName: error.fileName });
        const { cause } = error;
        if (wasRefused(cause, "PAYMENT_REQUIRED"))
          this.change({ message: importFailureText(cause, error.message), failure: cause });
        return void this.services.refreshTasks();
      }
      this.change({ message: importFailureText(error, "本地上传失败，请重试。"), failure: error });
    }
    try {
      await store.removeItems([this.receiptKey]);
    } catch {
      this.uncertainUpload.keep(receipt ?? { fileName: file.name });
      this.change({ message: "提交记录清理失败，请先检查任务再重新选择。" });
    }
  }

  /** Asks the server about the uncertain submission; `resume` submits the uploaded file if nobody has done so yet. */
  check(resume = false) {
    return this.uncertainUpload.check(resume);
  }

  /** Gives the uncertain submission up. True when another file may be chosen now. */
  async forget() {
    try {
      await this.forgetReceipt();
      return true;
    } catch {
      this.change({ message: "提交记录清理失败，请重试。" });
      return false;
    }
  }

  private async forgetReceipt() {
    await this.services.store.removeItems([this.receiptKey]);
    this.dropStaging();
    this.change(nothingChosen);
    this.uncertainUpload.keep(null);
  }

  private dropStaging() {
    this.discard(this.staging);
    this.staging = undefined;
  }

  private discard(staging: string | undefined) {
    // A copy that stays behind goes at the next start.
    if (staging) this.services.removeStaging(staging).catch(() => {});
  }
}
