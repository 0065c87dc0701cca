import { createContext, use } from "react";
import type { WordLookupSelection } from "./use-word-lookup";

export const LookUpContext = createContext<((selection: WordLookupSelection) => void) | null>(null);

/**
 * Explains a word of the text in the layer of the screen around it, a `WordLookup`. The function stays the same for the
 * life of the screen: no text is drawn anew because the layer opens or closes.
 */
export function useLookUp() {
  const lookUp = use(LookUpContext);
  if (!lookUp) throw new Error("useLookUp requires WordLookup");
  return lookUp;
}
