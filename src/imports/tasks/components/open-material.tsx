import { useRouter } from "expo-router";
import { materialScreen } from "@/model/material-kind";
import { Pill } from "@/ui/pill";
import type { ImportTask } from "../import-tasks";

/** Leads to what came of an import, once there is something. */
export function OpenMaterial({ kind, resourceId }: Pick<ImportTask, "kind" | "resourceId">) {
  const router = useRouter();
  if (!resourceId) return null;
  const href = { pathname: materialScreen[kind], params: { id: resourceId } };
  return <Pill label="打开材料" onPress={() => router.navigate(href)} />;
}
