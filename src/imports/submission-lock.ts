/** One submission at a time, whichever source it comes from. What comes meanwhile is ignored. */
export class SubmissionLock {
  taken = false;

  async run(work: () => Promise<unknown>) {
    if (this.taken) return;
    this.taken = true;
    try {
      await work();
    } finally {
      this.taken = false;
    }
  }
}
