const sourceKey = "brimvex-acquisition-source";
const windowMs = 2_592_000_000;

type AcquisitionRecord = { source: string; capturedAt: number };
type TextStorage = { getItem(key: string): string | null; setItem(key: string, value: string): void };

export function parseAcquisitionSource(value: unknown) {
  const source = typeof value === "string" ? value.trim().toLowerCase() : "";
  return /^[a-z0-9][a-z0-9._-]{0,99}$/.test(source) ? source : undefined;
}

/** Keeps where a new learner came from: the first known source counts, for 30 days. */
export function createAcquisitionStore(storage: TextStorage, parse: typeof parseAcquisitionSource) {
  // A source that the storage refused lasts as long as the app runs.
  let unwritten: AcquisitionRecord | undefined;

  function readStored(): AcquisitionRecord | undefined {
    try {
      const stored = storage.getItem(sourceKey) ?? "";
      const colon = stored.indexOf(":");
      const source = parse(stored.slice(colon + 1));
      return source ? { source, capturedAt: Number(stored.slice(0, colon)) } : undefined;
    } catch {
      return undefined;
    }
  }

  return {
    /** Offers a source and answers with the one that is kept; without a candidate it only answers. */
    remember(candidate?: AcquisitionRecord, now = Date.now()) {
      const eligible = (record: AcquisitionRecord | undefined) => {
        const age = record ? now - record.capturedAt : Number.NaN;
        return record && record.capturedAt > 0 && age >= 0 && age < windowMs ? record : undefined;
      };
      const stored = eligible(readStored());
      const inMemory = eligible(unwritten);
      const current =
        stored && inMemory && inMemory.capturedAt < stored.capturedAt ? inMemory : (stored ?? inMemory);
      const offered = eligible(candidate);
      if (!offered || (current && current.capturedAt <= offered.capturedAt)) return current;
      try {
        storage.setItem(sourceKey, `${offered.capturedAt}:${offered.source}`);
        unwritten = undefined;
      } catch {
        unwritten = offered;
      }
      return offered;
    },

    clear() {
      unwritten = undefined;
      try {
        storage.setItem(sourceKey, "");
      } catch {
        // The source then travels once more, which does no harm.
      }
    },
  };
}
