/*
 * Pairs the beginnings of paths with the handlers that answer them. No prefix here is the
 * beginning of another, so their order decides nothing yet; a longer prefix added under an
 * existing one must stand before it.
 */
import { connectPage } from "./connect-page";
import { control } from "./control";
import { collectionCovers, covers } from "./covers";
import type { Exchange } from "./exchange";
import { googlePage, openGooglePage } from "./google-page";
import { importCovers } from "./import-covers";
import { mediaReadUrls } from "./media-read-urls";
import { pronunciation } from "./pronunciation";
import { publicFile, storage } from "./storage";
import { voiceSamples } from "./voice-samples";
import { zav } from "./zav";

/**
 * A route writes its answer to the exchange's response. What it returns is at most a promise that
 * the work is done.
 */
type HttpRoute = (exchange: Exchange) => void | Promise<void>;

/** Everything but procedures and sign-in, by the beginning of its path; the first that fits answers. */
export const httpRoutes: [prefix: string, route: HttpRoute][] = [
  ["/storage/", storage],
  ["/public/", publicFile],
  ["/covers/", covers],
  ["/collection-covers/", collectionCovers],
  ["/pronunciation/", pronunciation],
  ["/voice-samples/", voiceSamples],
  ["/google", googlePage],
  ["/connect/", connectPage],
  ["/test/", control],
  ["/api/document-imports/", importCovers],
  ["/api/media/read-urls", mediaReadUrls],
  ["/api/zav/", zav],
  ["/api/auth/expo-authorization-proxy", openGooglePage],
];
