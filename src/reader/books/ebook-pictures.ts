/*
 * Turns picture paths of a book into addresses of local files, and opens the book's package only
 * if some of those files are missing. The package comes from a cache folder or else from a
 * download, and its digest must equal the checksum before it is opened. Chapter texts are compared
 * before the first picture is written. Callers that want the same package at once share one read,
 * counted in `reads`, while each keeps its own abort signal. Failures to cache a package or to
 * write a picture are only logged; a package that is wrong or cannot be fetched makes the load
 * fail.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { cacheFolders } from "@/platform/cache-folders";
import type { FileStore } from "@/platform/file-store-contract";
import { throwIfAborted, waitWithSignal } from "@/platform/signals";
import { ebookArchiveLimits } from "@/reader/records/ebook-archive";
import { EbookArchive } from "./ebook-zip";
import { workPace } from "./work-pace";

const { bookPackages: packageFolder, bookPictures: pictureFolder } = cacheFolders;
const pictureExtensions = new Set(["png", "jpg", "jpeg", "gif", "webp"]);

export type FetchPackage = (signal: AbortSignal) => Promise<Response>;
type Services = { files: FileStore; digest: (bytes: Uint8Array) => Promise<string> };
type SharedRead = { controller: AbortController; archive: Promise<EbookArchive>; waiting: number };

export type PictureRequest = {
  package: { checksum: string };
  /** The chapters whose pictures these are. The package must hold exactly their text. */
  chapters: readonly { path: string; xhtml: string }[];
  paths: readonly string[];
  fetchPackage: FetchPackage;
  signal?: AbortSignal;
  ownerId?: string;
};

/**
 * "images/A.PNG" gives "png", so the case of an extension does not matter.
 */
const extensionOf = (path: string) => path.slice(path.lastIndexOf(".") + 1).toLowerCase();

/** Takes a book's pictures out of its package and keeps them as files that a screen can show. */
export class EbookPictures {
  /**
   * An entry stays only while someone waits for the archive or works with it.
   */
  private readonly reads = new Map<string, SharedRead>();

  constructor(private readonly services: Services) {}

  /** The local address of each picture, by its path in the package. Those that cannot be had or kept have none. */
  async load({ package: { checksum }, chapters, paths, fetchPackage, signal, ownerId }: PictureRequest) {
    const { files, digest } = this.services;
    throwIfAborted(signal);
    const names = new Map<string, string>();
    for (const path of paths) {
      if (!pictureExtensions.has(extensionOf(path))) continue;
      // The digest makes one flat file name out of a path with folders, so pictures of the same
      // name in different folders stay apart.
      const name = await digest(new TextEncoder().encode(path));
      names.set(path, `${pictureFolder}/${checksum}/${name}.${extensionOf(path)}`);
    }
    const missing: [path: string, file: string][] = [];
    for (const [path, file] of names) if (!(await files.exists(file))) missing.push([path, file]);
    // With all files present, neither the package nor the chapter texts are looked at.
    if (missing.length > 0) {
      await this.withArchive([ownerId ?? null, checksum], fetchPackage, signal, async (archive) => {
        const pause = workPace();
        for (const { path, xhtml } of chapters) {
          // `fatal` makes broken UTF-8 throw instead of turning into replacement characters.
          const text = new TextDecoder("utf-8", { fatal: true }).decode(
            await archive.read(path, pause, signal),
          );
          if (text !== xhtml) throw new Error("EPUB 原书章节与正文不一致。");
        }
        for (const [path, file] of missing) {
          // Some books name pictures that they don't bring. The chapter can be read without.
          if (!archive.entries.has(path)) continue;
          const picture = await archive.read(path, pause, signal);
          // The signal may have fired during the read; nothing should be written after that.
          throwIfAborted(signal);
          // So it can on a device that is full.
          await files.write(file, picture).catch((error) => console.warn("Could not keep a picture", error));
        }
      });
    }
    const addresses = new Map<string, string>();
    // The files are asked for again, since a picture may have been absent from the package or its
    // write may have failed.
    for (const [path, file] of names) {
      if (await files.exists(file)) addresses.set(path, await files.address(file));
    }
    throwIfAborted(signal);
    return addresses;
  }

  /** All who need the same package at the same time share one download. It ends when the last of them gives up. */
  private async withArchive(
    [ownerId, checksum]: [string | null, string],
    fetchPackage: FetchPackage,
    signal: AbortSignal | undefined,
    use: (archive: EbookArchive) => Promise<void>,
  ) {
    // The owner is part of the key, so two owners never share a download, even of the same
    // package. JSON keeps the two parts distinct, whatever characters they contain.
    const key = JSON.stringify([ownerId, checksum]);
    let read = this.reads.get(key);
    if (!read) {
      // The shared read gets a controller of its own. With the signal of the first caller, that
      // caller's leaving would end the read for the others.
      const controller = new AbortController();
      read = { controller, archive: this.readArchive(checksum, fetchPackage, controller.signal), waiting: 0 };
      this.reads.set(key, read);
    }
    // Nothing is awaited between the lookup and this count, so the entry cannot be removed in
    // between.
    read.waiting++;
    try {
      await use(await waitWithSignal(read.archive, signal));
    } finally {
      read.waiting--;
      // If two callers share a read and one aborts, the count falls from 2 to 1 and the download
      // goes on. At 0 the entry goes as well, so a failed read is not handed to later callers.
      if (read.waiting === 0) {
        this.reads.delete(key);
        read.controller.abort();
      }
    }
  }

  private async readArchive(checksum: string, fetchPackage: FetchPackage, signal: AbortSignal) {
    // A cache that cannot be read counts as an empty one.
    const cached = await this.cachedArchive(checksum).catch((error) => {
      console.warn("Could not read the cached EPUB package", error);
      return undefined;
    });
    throwIfAborted(signal);
    if (cached) return cached;
    const bytes = await download(fetchPackage, signal);
    if ((await this.services.digest(bytes)) !== checksum) throw new Error("EPUB 原书资源校验失败。");
    // Opened before it is kept, so a package that the constructor refuses never reaches the cache.
    const archive = new EbookArchive(bytes);
    throwIfAborted(signal);
    await this.keep(checksum, bytes).catch((error) => {
      console.warn("Could not cache the EPUB package", error);
    });
    return archive;
  }

  private async cachedArchive(checksum: string) {
    const { files, digest } = this.services;
    const file = `${packageFolder}/${checksum}.epub`;
    if (!(await files.exists(file))) return undefined;
    // The size is checked first, to avoid loading an oversized file into memory. A file that is
    // too large or has another digest is removed below, and the package is downloaded anew.
    if ((await files.size(file)) <= ebookArchiveLimits.archive) {
      const bytes = await files.read(file);
      if ((await digest(bytes)) === checksum) return new EbookArchive(bytes);
    }
    await files.remove(file);
    return undefined;
  }

  /** Packages are large and soon read out, so only the newest stays. */
  private async keep(checksum: string, bytes: Uint8Array) {
    const { files } = this.services;
    const name = `${checksum}.epub`;
    // The new package is written before the others are removed, so a failed write leaves the older
    // ones in place.
    await files.write(`${packageFolder}/${name}`, bytes);
    for (const entry of await files.list(packageFolder)) {
      if (entry.name !== name && entry.name.endsWith(".epub"))
        await files.remove(`${packageFolder}/${entry.name}`);
    }
  }
}

async function download(fetchPackage: FetchPackage, signal: AbortSignal) {
  const response = await fetchPackage(signal);
  if (!response.ok)
    throw new Error(fillCopy("EPUB 原书资源加载失败（HTTP {status}）。", { status: response.status }));
  const tooLarge = (length: number) => {
    if (length > ebookArchiveLimits.archive) throw new Error("EPUB 原书资源超过大小限制。");
  };
  // A missing header gives `Number(null)`, which is 0 and passes. The length of the bytes received
  // is therefore checked as well.
  tooLarge(Number(response.headers.get("content-length")));
  const bytes = new Uint8Array(await response.arrayBuffer());
  tooLarge(bytes.length);
  throwIfAborted(signal);
  return bytes;
}
