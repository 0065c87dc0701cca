/*
 * Holds sample words for placing a learner: for each level three strings, one per band, with the
 * words separated by spaces. The types demand an entry for each level and exactly three strings in
 * it, but they don't check how many words a string has. The version is a plain number that doesn't
 * follow from the words, so a change to them leaves it as it is unless it is edited too.
 */
import type { CefrLevel } from "@/model/cefr-levels";

/** Names this edition of the words below. */
export const placementBandVersion = 1;
/**
 * Bands count from 1 and positions in the sample tuples from 0, so band 1 of a level is its string
 * at index 0.
 */
export const vocabularyBands = [1, 2, 3] as const;

/** Seven words for each band of a level, rarer from band to band. */
export const placementSamples: Record<CefrLevel, readonly [string, string, string]> = {
  A1: [
    "give same keep question money friend speak",
    "family story letter sleep drink number child",
    "coffee decide early teach mistake welcome city",
  ],
  A2: [
    "shop visit history station choice invite weapon",
    "neck honest breakfast bridge suggest remind knife",
    "borrow health repeat comfortable island threaten score",
  ],
  B1: [
    "identify reward expensive guarantee storm sacrifice fortune",
    "damp fold container librarian wardrobe jar purse",
    "elegant unpleasant sincere handful collector despair wrinkle",
  ],
  B2: [
    "evolution convenience regardless donation reckless fragment imitate",
    "motivate regain impatient resignation conservative extract spontaneous",
    "substantial outline resolution cautious nuisance unpredictable briefly",
  ],
  C1: [
    "abnormal intervene strategic acute endorse wither astonish",
    "disperse anguish countless unanimous refuge transformation quota",
    "accumulate contradiction relentless hazardous timid dominant facilitate",
  ],
  C2: [
    "concede mediocre elusive ascertain prerogative dormant pretext",
    "bequeath impertinent severance incomparable coherent clique echelon",
    "encumbrance blandishment ingratiate stultify astringent lassitude remonstrance",
  ],
};
