import { isLoaded, loadAsync } from "expo-font";

/** Whether texts can be drawn in the family. Once loaded it stays so for the life of the app. */
export const isFontLoaded = (family: string) => isLoaded(family);

/** `file` is what `require` gives for a font among the assets. */
export const loadFont = (family: string, file: number) => loadAsync(family, file);
