import { sha256Hex } from "@/platform/digest";
import { ebookObjectKey } from "./ebook-objects";
import { createOriginalEbookArtifactSession, downloadArtifact } from "./original-artifacts";

const documentId = "doc_book1";
const release = "a".repeat(64);
const bytesOf = (text: string) => new TextEncoder().encode(text);
const packageBytes = bytesOf("the package");
const chapterRecord = (change = {}) => ({
  schemaVersion: 1,
  contentChecksum: release,
  spineIndex: 0,
  spineHref: "one.xhtml",
  cfiBase: "epubcfi(/6/2)",
  cues: [],
  xhtml: "<html/>",
  ...change,
});

type Change = { chapter?: object; manifest?: object; validForMs?: number };

/** A storage that accepts addresses of the newest manifest only. */
function createStorage() {
  const files = new Map<string, Uint8Array>();
  let signature = 0;
  const manifest = ({ chapter = {}, manifest: fields = {}, validForMs = 60_000 }: Change = {}) => {
    signature++;
    const store = (bytes: Uint8Array, kind: "epub" | "json") => {
      const checksum = sha256Hex(bytes);
      const objectKey = ebookObjectKey(documentId, checksum, kind);
      files.set(checksum, bytes);
      return { objectKey, checksum, url: `https://files.example/${checksum}?signature=${signature}` };
    };
    return {
      documentId,
      contentChecksum: release,
      cueSetChecksum: release,
      layout: "reflowable",
      expiresAt: new Date(Date.now() + validForMs).toISOString(),
      package: store(packageBytes, "epub"),
      chapters: [
        {
          spineIndex: 0,
          spineHref: "one.xhtml",
          cfiBase: "epubcfi(/6/2)",
          cues: store(bytesOf(JSON.stringify(chapterRecord(chapter))), "json"),
        },
      ],
      ...fields,
    };
  };
  const fetcher = jest.fn(async (address: string, _options: RequestInit) => {
    const url = new URL(address);
    if (url.searchParams.get("signature") !== String(signature)) return new Response("", { status: 403 });
    return new Response(files.get(url.pathname.slice(1)) as Uint8Array<ArrayBuffer>);
  });
  return { manifest, fetcher };
}

const signal = new AbortController().signal;
const wholeBook = { kind: "package" } as const;
const firstChapter = { kind: "chapter", index: 0 } as const;

test("no more of a file is read than its limit allows, and only what was announced is taken", async () => {
  const resource = { url: "https://files.example/1", checksum: sha256Hex(packageBytes) };
  const cancelled = jest.fn();
  const answer = (pieces: Uint8Array[], init?: ResponseInit) => async () => {
    const body = new ReadableStream<Uint8Array>({
      pull: (stream) => {
        const piece = pieces.shift();
        return piece ? stream.enqueue(piece) : stream.close();
      },
      cancel: cancelled,
    });
    return new Response(body, init);
  };
  const [start, end] = [packageBytes.slice(0, 4), packageBytes.slice(4)];
  const read = (limit: number, ...response: Parameters<typeof answer>) =>
    downloadArtifact(resource, limit, signal, answer(...response));
  const length = packageBytes.length;
  expect(await read(length, [start, end])).toEqual(packageBytes);
  await expect(read(length - 1, [start, end, end])).rejects.toThrow("EPUB artifact exceeds size limit");
  expect(cancelled).toHaveBeenCalledTimes(1);
  const headers = { "content-length": String(length + 1) };
  await expect(read(length, [start, end], { headers })).rejects.toThrow("EPUB artifact exceeds size limit");
  await expect(read(length, [end, start])).rejects.toThrow("EPUB artifact checksum mismatch");
  await expect(read(length, [], { status: 500 })).rejects.toThrow("EPUB artifact request failed (500)");
});

test("addresses that ran out are renewed once for all who wait", async () => {
  const { manifest, fetcher } = createStorage();
  const refreshManifest = jest.fn(async () => manifest());
  const start = (first = manifest()) =>
    createOriginalEbookArtifactSession({ manifest: first, documentId, signal, fetcher, refreshManifest });

  const session = start(manifest({ validForMs: 29_000 }));
  await Promise.all([session.read(wholeBook), session.read(firstChapter)]);
  expect(refreshManifest).toHaveBeenCalledTimes(1);
  expect(fetcher).toHaveBeenCalledTimes(2);

  // The storage refuses sooner than it said.
  manifest();
  const [book] = await Promise.all([session.read(wholeBook), session.read(firstChapter)]);
  expect(book).toEqual(packageBytes);
  expect(refreshManifest).toHaveBeenCalledTimes(2);

  manifest();
  refreshManifest.mockImplementationOnce(async () => manifest({ chapter: { xhtml: "<html>new</html>" } }));
  await expect(session.read(wholeBook)).rejects.toThrow("EPUB release changed; reopen the book");
});

test("whoever gives up gets no bytes, and the others go on", async () => {
  const { manifest, fetcher } = createStorage();
  const [session, reader] = [new AbortController(), new AbortController()];
  const refreshManifest = async () => {
    reader.abort();
    return manifest();
  };
  const { read } = createOriginalEbookArtifactSession({
    manifest: manifest({ validForMs: 0 }),
    documentId,
    signal: session.signal,
    fetcher,
    refreshManifest,
  });
  const given = read(wholeBook, reader.signal);
  const other = read(wholeBook);
  await expect(given).rejects.toThrow("Request cancelled");
  await expect(other).resolves.toEqual(packageBytes);
  const last = read(wholeBook);
  session.abort();
  await expect(last).rejects.toThrow("Request cancelled");
});

test.each([
  ["EPUB manifest belongs to another document", { documentId: "doc_other" }],
  ["EPUB manifest chapter inventory is invalid", { spineIndex: 1 }],
  ["EPUB object reference is outside its document", { objectKey: "document-derived/doc_other/x.epub" }],
  ["Unsupported EPUB resource URL", { url: "https://me:secret@files.example/1" }],
  ["Unsupported EPUB resource URL", { url: "file:///etc/passwd" }],
])("a manifest is refused: %s", (message, change: Record<string, unknown>) => {
  const { manifest, fetcher } = createStorage();
  const good = manifest();
  const bad = {
    ...good,
    ...("documentId" in change && change),
    ...(("objectKey" in change || "url" in change) && { package: { ...good.package, ...change } }),
    ...("spineIndex" in change && { chapters: [{ ...good.chapters[0], ...change }] }),
  };
  const refreshManifest = async () => good;
  expect(() =>
    createOriginalEbookArtifactSession({ manifest: bad, documentId, signal, fetcher, refreshManifest }),
  ).toThrow(message);
});

test("a copy on this device is checked like a download, without the network", async () => {
  const { manifest, fetcher } = createStorage();
  const saved = new Map<string, Uint8Array>([["package", packageBytes]]);
  const { read } = createOriginalEbookArtifactSession({
    manifest: manifest({ chapter: { spineHref: "two.xhtml" }, validForMs: -1 }),
    documentId,
    signal,
    fetcher,
    refreshManifest: async () => manifest(),
    readSavedFile: async ({ kind }) => saved.get(kind) as Uint8Array,
  });
  expect(await read(wholeBook)).toBe(packageBytes);
  saved.set("chapter", bytesOf(JSON.stringify(chapterRecord({ spineHref: "two.xhtml" }))));
  await expect(read(firstChapter)).rejects.toThrow("EPUB canonical chapter identity mismatch");
  saved.set("package", packageBytes.slice(1));
  await expect(read(wholeBook)).rejects.toThrow("Downloaded EPUB artifact failed verification");
  await expect(read({ kind: "chapter", index: 1 })).rejects.toThrow("Unknown EPUB artifact chapter");
  expect(fetcher).not.toHaveBeenCalled();
});
