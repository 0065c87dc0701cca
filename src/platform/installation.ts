import { File, Paths } from "expo-file-system";

const mark = new File(Paths.document, "installed");

/** Whether this installation has got past its first start. What an iPhone keeps for a deleted app does not count. */
export const hasRunBefore = () => mark.exists;
export const noteFirstRun = () => mark.create();
