import type { CopyTable } from "../copy-table";
import { accountCopy } from "./account";
import { accountProfileCopy } from "./account-profile";
import { assistantDoorsCopy } from "./assistant-doors";
import { collectionsCopy } from "./collections";
import { commonCopy } from "./common";
import { connectionsCopy } from "./connections";
import { contentTagCopy } from "./content-tags";
import { creditsCopy } from "./credits";
import { dictionaryCopy } from "./dictionary";
import { importsCopy } from "./imports";
import { kitCopy } from "./kit";
import { libraryCopy } from "./library";
import { loginCopy } from "./login";
import { materialsCopy } from "./materials";
import { narrationCopy } from "./narration";
import { notePageCopy } from "./note-page";
import { notebookCopy } from "./notebook";
import { onboardingCopy } from "./onboarding";
import { playbackCopy } from "./playback";
import { playbackSheetsCopy } from "./playback-sheets";
import { preferencesCopy } from "./preferences";
import { profileCopy } from "./profile";
import { readerCopy } from "./reader";
import { readerBooksCopy } from "./reader-books";
import { readerDocumentsCopy } from "./reader-documents";
import { readerOriginalCopy } from "./reader-original";
import { reviewCopy } from "./review";
import { sentencesCopy } from "./sentences";
import { shelfCopy } from "./shelf";
import { statisticsCopy } from "./statistics";
import { studySettingsCopy } from "./study-settings";
import { subtitlesCopy } from "./subtitles";
import { walletCopy } from "./wallet";
import { wordbooksCopy } from "./wordbooks";

/**
 * Every feature's table, one line each; what several features share stands in the common one. A table is made when a
 * look-up comes to it: those of the first screens stand first, so that a start makes no others.
 */
export const copyTables: (() => CopyTable)[] = [
  () => commonCopy,
  () => loginCopy,
  () => kitCopy,
  () => contentTagCopy,
  () => libraryCopy,
  () => reviewCopy,
  () => accountCopy,
  () => accountProfileCopy,
  () => collectionsCopy,
  () => creditsCopy,
  () => onboardingCopy,
  () => dictionaryCopy,
  () => importsCopy,
  () => playbackCopy,
  () => playbackSheetsCopy,
  () => sentencesCopy,
  () => shelfCopy,
  () => subtitlesCopy,
  () => assistantDoorsCopy,
  () => connectionsCopy,
  () => materialsCopy,
  () => narrationCopy,
  () => notebookCopy,
  () => notePageCopy,
  () => preferencesCopy,
  () => profileCopy,
  () => readerCopy,
  () => readerBooksCopy,
  () => readerDocumentsCopy,
  () => readerOriginalCopy,
  () => statisticsCopy,
  () => studySettingsCopy,
  () => walletCopy,
  () => wordbooksCopy,
];

/** For the texts of what loads on first use: they come with it, before it is drawn. */
export const addCopyTables = (tables: readonly (() => CopyTable)[]) => copyTables.push(...tables);
