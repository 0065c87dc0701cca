import { addCopyTables } from "../copy";
import { i18n } from "../runtime";
import { assistantCopyTables } from "./copy-tables";
import { zavCopy, zavEnUS, zavZhCN } from "./zav-copy";

// For English and Chinese the chat's texts stand in `shell-copy.ts`; only the suggestions are missing there.
const suggestionsOf = ({ zav: { suggestions } }: typeof zavEnUS | typeof zavZhCN) => ({ suggestions });
const interfaceTexts = {
  ...zavCopy,
  "en-US": { zav: suggestionsOf(zavEnUS) },
  "zh-CN": { zav: suggestionsOf(zavZhCN) },
};

/** Gives the interface language the assistant's texts. Called when the assistant loads, since nothing else reads them. */
export function addZavInterfaceTexts() {
  addCopyTables(assistantCopyTables);
  for (const [language, { zav }] of Object.entries(interfaceTexts))
    i18n.addResourceBundle(language, "translation", { zav }, true, true);
}
