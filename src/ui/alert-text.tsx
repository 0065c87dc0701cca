import { Text } from "./text";

/** What went wrong, read aloud at once. With `localize={false}` in the words of the refusal. */
export const AlertText = ({ children, localize }: { children: string; localize?: boolean }) => (
  <Text role="alert" size="sm" tone="danger" localize={localize}>
    {children}
  </Text>
);
