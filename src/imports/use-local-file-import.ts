/*
 * Ties one LocalFileImport to the life of a screen: creates it with its services, reads its stored
 * receipt on mount, closes it on unmount and returns it with its current state.
 */
import { useEffect, useState } from "react";
import { keyValueStore } from "@/platform/key-value-store";
import { useStore } from "@/platform/use-store";
import { LocalFileImport } from "./local-file-import";
import { readLocalSubmissionStatus, resumeLocalImportSubmission } from "./local-submission";
import { useCreateLocalImportMutation } from "./queries";
import { removeStaged, stageFile } from "./staged-files";
import type { SubmissionLock } from "./submission-lock";

/** The import of files for as long as the screen is there. */
export function useLocalFileImport(userId: string, lock: SubmissionLock, refreshTasks: () => unknown) {
  const { mutateAsync } = useCreateLocalImportMutation();
  // The initializer runs on the first render only, so the object and its state survive rerenders
  // and keep the user, lock and callback they were created with.
  const [files] = useState(
    () =>
      new LocalFileImport({
        userId,
        lock,
        refreshTasks,
        store: keyValueStore,
        upload: mutateAsync,
        readStatus: readLocalSubmissionStatus,
        resume: resumeLocalImportSubmission,
        takeCopy: stageFile,
        removeStaging: removeStaged,
      }),
  );
  useEffect(() => {
    void files.readReceipt();
    return () => files.close();
  }, [files]);
  return { files, state: useStore(files) };
}
