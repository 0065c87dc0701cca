import { StoreOwner } from "@/platform/store";

export type ImportOrigin = "youtube" | "bilibili" | "local" | "baidu";

/**
 * One submission at a time, whichever source it comes from. What comes meanwhile is ignored. The state is the source
 * that submits something now.
 */
export class SubmissionLock extends StoreOwner<ImportOrigin | undefined> {
  constructor() {
    super(undefined);
  }

  async run(origin: ImportOrigin, work: () => Promise<unknown>) {
    if (this.state) return;
    this.set(origin);
    try {
      await work();
    } finally {
      this.set(undefined);
    }
  }
}
