import { createSha256 } from "@/platform/digest";
import { openLocalFile } from "@/platform/files";
import { throwIfAborted } from "@/platform/signals";

const pieceSize = 2 * 1024 * 1024;

type HashOptions = {
  /** Told after each piece: how much has been read, and how much there is. */
  onRead?: (read: number, size: number) => void;
  signal?: AbortSignal;
};

/** Lets the app answer to touches in between. Android runs no timer behind a locked screen, but idle callbacks. */
const untilIdle = () =>
  new Promise<void>((resolve) => {
    // The limit is for browsers, where a hidden page is never idle.
    if ("requestIdleCallback" in globalThis) requestIdleCallback(() => resolve(), { timeout: 1_000 });
    else setTimeout(resolve, 0);
  });

/** The SHA-256 of a file of this device, read piece by piece while the app stays alive. */
export async function hashFile(uri: string, { onRead, signal }: HashOptions = {}) {
  const file = await openLocalFile(uri);
  try {
    const hash = await createSha256();
    let read = 0;
    for (;;) {
      throwIfAborted(signal);
      const piece = await file.read(pieceSize);
      if (piece.length === 0) return hash.digestHex();
      hash.update(piece);
      read += piece.length;
      onRead?.(read, file.size);
      await untilIdle();
    }
  } finally {
    file.close();
  }
}
