import { assistantCopy } from "../copy/assistant";
import { assistantSettingsCopy } from "../copy/assistant-settings";

/** What only the assistant's own screens show. Texts that others show as well stand in `copy/assistant-doors.ts`. */
export const assistantCopyTables = [() => assistantCopy, () => assistantSettingsCopy];
