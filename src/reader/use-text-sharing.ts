import { useEffect, useRef, useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { shareText } from "@/platform/share-text";
import { failureText } from "@/server/transport/failure-text";
import { createReaderBlocks } from "./pages/reader-blocks";
import type { MobileReaderData } from "./records/reader-data";

/** A long text is collected section by section before the system's share sheet can open. */
export function useTextSharing() {
  const copy = useZavCopy();
  const running = useRef<AbortController>(undefined);
  const [busy, setBusy] = useState(false);
  // The share sheet must not open over another screen, if the learner leaves while the text is collected.
  useEffect(() => () => running.current?.abort(), []);

  async function textOf({ sections, loadFullText }: MobileReaderData, signal: AbortSignal) {
    if (loadFullText && sections.length > 1) return loadFullText(signal);
    return createReaderBlocks(sections)
      .map(({ contentText }) => contentText)
      .filter(Boolean)
      .join("\n\n");
  }

  function share(data: MobileReaderData) {
    if (running.current) return;
    const controller = new AbortController();
    running.current = controller;
    const { signal } = controller;
    setBusy(true);
    textOf(data, signal)
      .then((text) => (signal.aborted ? undefined : shareText(data.title, text)))
      .catch((error: unknown) => {
        if (signal.aborted) return;
        const message = copy(failureText(error, ""));
        showAlert({ title: copy("暂时无法分享文档"), message, buttons: [{ text: copy("好") }] });
      })
      .finally(() => {
        running.current = undefined;
        setBusy(false);
      });
  }
  return { share, busy, cancel: () => running.current?.abort() };
}
