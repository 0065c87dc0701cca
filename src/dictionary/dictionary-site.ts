import { mobileLearnerSite } from "@/server/transport/endpoints";

/** Only the China site has the tags and wordbooks of exams held in China. */
export const mobileChinaDictionarySite = mobileLearnerSite() === "cn";
