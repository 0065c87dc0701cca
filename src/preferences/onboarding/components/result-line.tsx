import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Text } from "@/ui/text";

/** A figure of the level test behind its name, which is Chinese copy. */
export function ResultLine({ label, value }: { label: string; value: string }) {
  const copy = useZavCopy();
  return <Text>{fillCopy("{label}：{value}", { label: copy(label), value })}</Text>;
}
