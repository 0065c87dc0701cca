/*
 * Turns a failed save into an alert; a null error renders nothing.
 */
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";

export function SaveError({ error }: { error: Error | null }) {
  return error && <AlertText>{failureText(error, "保存失败，请重试。")}</AlertText>;
}
