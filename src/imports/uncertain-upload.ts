import { wasRefused } from "@/server/transport/outcomes";
import { importFailureText } from "./import-failure-text";
import type { LocalImportReceipt, PendingSubmission } from "./import-receipt";
import type { LocalSubmissionStatus } from "./local-submission";
import type { SubmissionLock } from "./submission-lock";

type StatusRead = (receipt: LocalImportReceipt, signal: AbortSignal) => Promise<LocalSubmissionStatus>;

export type UncertainUploadServices = {
  /** Shared by all sources of the screen. */
  lock: SubmissionLock;
  readStatus: StatusRead;
  resume: StatusRead;
  refreshTasks: () => unknown;
};

export type UncertainUploadState = {
  /** A submission whose outcome nobody has seen. As long as there is one, nothing else is uploaded. */
  uncertain: PendingSubmission | null;
  /** The server holds the uploaded file and waits for its submission. */
  resumable: boolean;
  checking: boolean;
  /** The upload whose automatic check has ended. */
  checkedKey?: string;
};

const unconfirmed = "暂时无法确认提交结果，请检查网络后重试。";

/** Finds out what has become of an upload whose last answer never came. */
export class UncertainUpload {
  private receipt?: LocalImportReceipt;
  private operation?: AbortController;
  private automaticCheck?: AbortController;

  constructor(
    private readonly services: UncertainUploadServices,
    private readonly set: (
      change: Partial<UncertainUploadState> & { message?: string; failure?: unknown },
    ) => void,
    /** The import exists. */
    private readonly onSubmitted: () => Promise<void>,
  ) {}

  /** Asks once by itself; from then on the learner decides. */
  keep(uncertain: PendingSubmission | null) {
    this.automaticCheck?.abort();
    this.receipt = uncertain?.objectKey ? uncertain : undefined;
    this.set({ uncertain, resumable: false, checkedKey: undefined });
    if (this.receipt) void this.checkAutomatically(this.receipt);
  }

  private async checkAutomatically(receipt: LocalImportReceipt) {
    const check = new AbortController();
    this.automaticCheck = check;
    try {
      const status = await this.services.readStatus(receipt, check.signal);
      if (check.signal.aborted) return;
      if (status === "submitted") await this.onSubmitted();
      else this.set({ resumable: status === "pending" });
    } catch {
      if (check.signal.aborted) return;
      this.set({ message: unconfirmed });
    }
    this.set({ checkedKey: receipt.objectKey });
  }

  /** `resume` submits the uploaded file if nobody has done so yet. */
  async check(resume: boolean) {
    const { receipt, services } = this;
    if (!receipt) return void services.refreshTasks();
    await services.lock.run("local", async () => {
      const operation = new AbortController();
      this.operation = operation;
      this.set({ checking: true });
      try {
        const read = resume ? services.resume : services.readStatus;
        const status = await read(receipt, operation.signal);
        if (operation.signal.aborted) return;
        if (status === "submitted") return await this.onSubmitted();
        const message = status === "unavailable" ? "找不到上传记录，请重新选择文件。" : "";
        this.set({ resumable: status === "pending", message });
      } catch (error) {
        const message = wasRefused(error, "PAYMENT_REQUIRED")
          ? importFailureText(error, unconfirmed)
          : unconfirmed;
        if (!operation.signal.aborted) this.set({ message, failure: error });
      } finally {
        this.set({ checking: false });
      }
    });
  }

  close() {
    this.operation?.abort();
    this.automaticCheck?.abort();
  }
}
