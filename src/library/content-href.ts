import type { Href } from "expo-router";
import type { MobileContentItem } from "@/model/content-item";

/** Where an item of material opens: documents and e-books in the reader, everything else in the player. */
export const contentHref = ({ id, kind }: Pick<MobileContentItem, "id" | "kind">): Href => ({
  pathname: kind === "reading" ? "/reader" : "/playback",
  params: { id },
});
