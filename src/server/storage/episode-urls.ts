import { apiBaseUrl, mobileFetchCredentials } from "../transport/endpoints";
import { mobileTrpcHeaders } from "../transport/procedure-client";
import { readMediaUrls } from "./media-read-urls";

/** Fresh addresses of an episode's media, one for each purpose that is asked for. */
export async function readEpisodeUrls(
  id: string,
  purposes: readonly ("video" | "audio" | "download")[],
  signal?: AbortSignal,
) {
  const items = purposes.map((purpose) => ({ kind: "episode" as const, id, purpose }));
  const headers = await mobileTrpcHeaders();
  const options = { headers, credentials: mobileFetchCredentials, signal };
  return (await readMediaUrls(`${apiBaseUrl}/api`, items, options)).map(({ url }) => url);
}
