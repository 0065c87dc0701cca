import { Text } from "@/ui/text";

/** Stands beside what was pressed: the end of the section is out of sight on a small phone. */
export const DeletionFailure = ({ text }: { text: string }) => (
  <Text role="alert" localize={false} size="sm" tone="danger">
    {text}
  </Text>
);
