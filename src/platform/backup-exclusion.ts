import { requireOptionalNativeModule } from "expo";

type BackupExclusion = { exclude(folder: string): void };

/**
 * Leaves a folder and all that will be in it out of an iPhone's backup in the cloud. The native half is our own, see
 * `modules/backup-exclusion`; Android has a limit of its own and needs none.
 */
export function excludeFromBackup(folder: string) {
  requireOptionalNativeModule<BackupExclusion>("BackupExclusion")?.exclude(folder);
}
