import { useRouter } from "expo-router";
import { Pill } from "@/ui/pill";
import type { ImportTask } from "../import-tasks";

/** Leads to what came of an import, once there is something. */
export function OpenMaterial({ kind, resourceId }: Pick<ImportTask, "kind" | "resourceId">) {
  const router = useRouter();
  if (!resourceId) return null;
  const pathname = kind === "episode" ? "/playback" : "/reader";
  return <Pill label="打开材料" onPress={() => router.navigate({ pathname, params: { id: resourceId } })} />;
}
