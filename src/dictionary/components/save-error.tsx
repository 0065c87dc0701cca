import { failureText } from "@/server/transport/failure-text";
import { Text } from "@/ui/text";

export function SaveError({ error }: { error: Error | null }) {
  return (
    error && (
      <Text role="alert" size="sm" tone="danger">
        {failureText(error, "保存失败，请重试。")}
      </Text>
    )
  );
}
