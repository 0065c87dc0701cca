import type { CopyTable } from "../copy-table";
import { accountCopy } from "./account";
import { commonCopy } from "./common";
import { contentTagCopy } from "./content-tags";
import { creditsCopy } from "./credits";
import { dictionaryCopy } from "./dictionary";
import { kitCopy } from "./kit";
import { libraryCopy } from "./library";
import { loginCopy } from "./login";
import { onboardingCopy } from "./onboarding";
import { playbackCopy } from "./playback";
import { reviewCopy } from "./review";
import { sentencesCopy } from "./sentences";
import { subtitlesCopy } from "./subtitles";

/** Every feature's table, one line each. A text that two tables share must read the same in both. */
export const copyTables: readonly CopyTable[] = [
  commonCopy,
  accountCopy,
  contentTagCopy,
  kitCopy,
  loginCopy,
  creditsCopy,
  onboardingCopy,
  dictionaryCopy,
  libraryCopy,
  playbackCopy,
  reviewCopy,
  sentencesCopy,
  subtitlesCopy,
];
