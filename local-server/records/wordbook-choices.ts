import type { WordbookKey } from "../../src/model/wordbooks";
import type { PerUser } from "./per-user";

/** The wordbook that each learner studies. */
export const seedWordbookChoices = (): PerUser<WordbookKey | null> => ({ usr_learner: "ielts" });
