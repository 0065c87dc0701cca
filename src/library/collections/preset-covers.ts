import { webAppOrigin } from "@/server/transport/endpoints";

const presetFolder = "/collection-covers/";

const presetPaths = Array.from(
  { length: 30 },
  (_, index) => `${presetFolder}brimvex-v2-${String(index + 1).padStart(3, "0")}.jpg`,
);

/** The pictures that the web app offers for collections, numbered from 1. */
export const presetCovers = presetPaths.map((path, index) => ({
  number: index + 1,
  address: webAppOrigin + path,
}));

/** Older records hold the path of a preset alone. */
export const coverAddress = (cover: string) =>
  cover.startsWith(presetFolder) ? webAppOrigin + cover : cover;
