import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { copyText } from "@/platform/clipboard";
import { Pill } from "@/ui/pill";

/** Copies the passage that was chosen; `onCopied` closes the sheet around it. */
export function CopySelection({ text, onCopied }: { text: string; onCopied: () => void }) {
  const copy = useZavCopy();
  const fail = () => showAlert({ title: copy("无法复制选区"), buttons: [{ text: copy("好") }] });
  return (
    <Pill label="复制选区" disabled={!text.trim()} onPress={() => void copyText(text).then(onCopied, fail)} />
  );
}
