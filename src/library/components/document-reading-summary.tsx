import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { documentReadingSummary } from "../document-reading-summary";

/** One line below a document; nothing where its record says neither progress nor length. */
export function DocumentReadingSummary({ document }: { document: unknown }) {
  const kit = useMobileStyles();
  const summary = documentReadingSummary(document);
  return summary ? <Text style={kit.meta}>{summary}</Text> : null;
}
