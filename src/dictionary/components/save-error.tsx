import { failureText } from "@/server/transport/failure-text";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

export function SaveError({ error }: { error: Error | null }) {
  const { danger } = useThemeColors();
  return (
    error && (
      <Text role="alert" className="text-sm" style={{ color: danger }}>
        {failureText(error)}
      </Text>
    )
  );
}
