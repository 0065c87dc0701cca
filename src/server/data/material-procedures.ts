import type { MaterialKind } from "@/model/material-kind";
import { trpcClient } from "../transport/procedure-client";

/** The procedures that both kinds of material have, such as `get`. */
export const materialProcedures = {
  episode: trpcClient.episodes,
  document: trpcClient.documents,
} satisfies Record<MaterialKind, unknown>;
