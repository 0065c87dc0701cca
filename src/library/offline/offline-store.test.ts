/*
 * Exercises OfflineStore over a fake file store, with the session, the server and the waiting
 * position replaced by plain functions. Calling `start` again on the same files plays a restart of
 * the app, so a test can save with one store and see what another finds. The tests cover
 * interrupted and repeated saves, listing and opening, and which of several known positions wins.
 */
import { createFakeFileStore } from "@/platform/fake-file-store";
import type { FileStore } from "@/platform/file-store-contract";
import { OfflineStore } from "./offline-store";

const episode = {
  kind: "episode",
  mediaName: "media.mp3",
  playback: { episode: { id: "epi_1" }, subtitleCues: [], translationLanguage: null, highlights: null },
};
const article = { kind: "document", format: "text", document: { id: "doc_1" }, sections: [] };

/** The store as one run of the app has it, over the files that the run before has left. */
function start(files: FileStore, services: Partial<ConstructorParameters<typeof OfflineStore>[0]> = {}) {
  // Counts from 1 again in each run, so ids of an earlier run come up a second time.
  let ids = 0;
  const store = new OfflineStore({
    files,
    createId: () => `${++ids}`,
    verifiedUserId: async () => "usr_1",
    sessionGeneration: () => 0,
    // `undefined` means that the server gave no answer; `null` would mean that it refused the
    // material.
    readRecord: async () => undefined,
    readWaitingPlace: async () => undefined,
    ...services,
  });
  const saveEpisode = (id = "epi_1") =>
    store.save("usr_1", "episode", id, "Talk", async (folder) => {
      await files.write(`${folder}/media.mp3`, "sound");
      return episode;
    });
  const saveArticle = (id = "doc_1") => store.save("usr_1", "document", id, "Text", async () => article);
  return { store, saveEpisode, saveArticle };
}

/** Files that can be changed so many times. Then the app is gone, and whatever it still tries comes to nothing. */
function lastingFor(steps: number, files: FileStore, movesFolders: boolean): FileStore {
  // The wrapped functions share `steps`: with 2, two changes succeed and the third throws, as do
  // all after it. Reads are not counted.
  const counted =
    <Input extends unknown[], Result>(change: (...input: Input) => Promise<Result>) =>
    async (...input: Input) => {
      if (steps-- <= 0) throw new Error("The app was killed");
      return change(...input);
    };
  const move = counted(files.move);
  const lasting = { ...files, write: counted(files.write), remove: counted(files.remove) };
  // Each file moved costs a step and so does removing the folder, so the end can come with a
  // folder half moved.
  async function moveOneByOne(from: string, to: string) {
    for (const { name } of await files.list(from)) await move(`${from}/${name}`, `${to}/${name}`);
    await lasting.remove(from);
  }
  return { ...lasting, createFolder: counted(files.createFolder), move: movesFolders ? move : moveOneByOne };
}

test.each([
  ["at once", true],
  ["file by file", false],
])("a killed save leaves a whole copy or nothing where folders move %s", async (_, movesFolders) => {
  // Tries the end at one point after another, on a fresh disk each time: after 0 changes, after 1,
  // and so on until a save gets through.
  for (let steps = 0, isSaved = false; !isSaved; steps++) {
    const disk = createFakeFileStore();
    const killed = start(lastingFor(steps, disk.store, movesFolders));
    isSaved = await killed.saveEpisode().then(
      () => true,
      () => false,
    );
    const { store, saveEpisode } = start(disk.store);
    const [copy] = await store.list("usr_1");
    expect(Boolean(copy)).toBe(isSaved);
    // A whole copy is three files; another number would mean leftovers that the next run did not
    // clear.
    expect(disk.files.size).toBe(isSaved ? 3 : 0);
    // What a killed save left must not stand in the way of a new one.
    await saveEpisode();
    expect(await store.open("usr_1", "episode", "epi_1")).toMatchObject({ title: "Talk", ...episode });
  }
});

test("two saves of one item are one, and a copy that is there needs neither session nor server", async () => {
  const { store: files } = createFakeFileStore();
  const { store, saveArticle } = start(files);
  const write = jest.fn(async () => article);
  // The second save starts while the first is still running, and `write` belongs to the second.
  await Promise.all([saveArticle(), store.save("usr_1", "document", "doc_1", "Again", write)]);
  const later = start(files, { verifiedUserId: async () => undefined });
  // The copy is there, so the missing user does not matter; for doc_2 below it does.
  await later.store.save("usr_1", "document", "doc_1", "Again", write);
  expect(write).not.toHaveBeenCalled();
  await expect(later.saveArticle("doc_2")).rejects.toThrow("请联网登录后下载。");
});

test("a download that outlasts its session, or fails, leaves nothing behind", async () => {
  const disk = createFakeFileStore();
  let generation = 0;
  // Gives another number at each call, so two readings during one save look like a changed
  // session.
  const { store, saveArticle } = start(disk.store, { sessionGeneration: () => generation++ });
  await expect(saveArticle()).rejects.toThrow("登录状态已更改。");
  const failing = store.save("usr_1", "document", "doc_1", "Text", async (folder) => {
    // Leaves a file in the folder before failing, so that there is something to clear away.
    await disk.store.write(`${folder}/book.epub`, "half a book");
    throw new Error("EPUB artifact checksum mismatch");
  });
  await expect(failing).rejects.toThrow("checksum");
  expect(disk.files.size).toBe(0);
});

test("copies are listed for their owner alone, the newest first, whatever else lies there", async () => {
  jest.useFakeTimers({ now: 1_000 });
  const { store: files } = createFakeFileStore();
  const { store, saveEpisode, saveArticle } = start(files);
  await saveEpisode("a/b?é");
  jest.setSystemTime(2_000);
  await saveArticle();
  jest.useRealTimers();
  const folder = "offline-materials-v1/usr_1";
  // This copy is not valid JSON and the next has a version other than 1; the list leaves both out.
  await files.write(`${folder}/episode-broken/material.json`, "{");
  await files.write(`${folder}/episode-newer/material.json`, JSON.stringify({ version: 2 }));
  // Without its summary the copy must still be listed.
  await files.remove(`${folder}/document-doc_1/summary.json`);
  jest.spyOn(console, "warn").mockImplementation(() => {});
  expect((await store.list("usr_1")).map(({ id }) => id)).toEqual(["doc_1", "a/b?é"]);
  expect(await store.list("usr_2")).toEqual([]);
  // Encoding the id keeps its slash from making a folder of its own.
  expect((await files.list(folder)).map(({ name }) => name)).toContain("episode-a%2Fb%3F%C3%A9");
  await expect(store.open("usr_1", "episode", "broken")).rejects.toThrow("请删除后重新下载");
  expect(await store.open("usr_1", "episode", "newer")).toBeNull();
  await saveEpisode("broken");
  expect(await store.open("usr_1", "episode", "broken")).not.toBeNull();
  // As parts of a path these names would lead out of the owner's folder.
  for (const owner of ["..", "."]) await expect(store.list(owner)).rejects.toThrow("Unsafe");
});

test("a copy opens unless the server refuses it, at the latest place that is known", async () => {
  const { store: files } = createFakeFileStore();
  // Position and day are the same number, so place(3) is both further on and later than place(2).
  const place = (positionMs: number) => ({ positionMs, updatedAt: `2026-01-0${positionMs}T00:00:00.000Z` });
  const positionAfter = async (record?: Record<string, unknown> | null, waiting?: object) => {
    const { store } = start(files, {
      readRecord: async () => record,
      readWaitingPlace: async () => ({ ...waiting }),
    });
    const copy = await store.open("usr_1", "episode", "epi_1");
    return (
      copy && (copy.playback.episode.playbackProgress as { positionMs?: number } | undefined)?.positionMs
    );
  };
  const { store, saveEpisode } = start(files);
  // Positions reach the server while the media still come in.
  const saving = saveEpisode();
  await Promise.all([1, 2].map((position) => store.keepPlace("usr_1", "episode", "epi_1", place(position))));
  await saving;
  expect(await positionAfter()).toBe(2);
  expect(await positionAfter({ id: "epi_1", playbackProgress: place(3) })).toBe(3);
  // No answer this time, so the 3 comes from what the opening before has kept.
  expect(await positionAfter()).toBe(3);
  // A waiting place of day 2 loses to the kept one of day 3; that of day 4 wins.
  expect(await positionAfter(undefined, place(2))).toBe(3);
  expect(await positionAfter(undefined, place(4))).toBe(4);
  expect(await positionAfter(null)).toBeNull();
  await store.keepPlace("usr_1", "episode", "never saved", place(1));
  // The refused copy is still listed, and a place for an episode never saved has added nothing.
  expect(await store.list("usr_1")).toHaveLength(1);
});

test("neither a new copy nor an old answer of the server sets the learner back", async () => {
  const { store: files } = createFakeFileStore();
  const place = (day: number) => ({ updatedAt: `2026-01-0${day}T00:00:00.000Z` });
  const { store } = start(files, {
    readRecord: async () => {
      // Saves day 3 while the request is under way, so the answer of day 2 is out of date when it
      // arrives.
      await store.keepPlace("usr_1", "document", "doc_1", place(3));
      return { progress: place(2) };
    },
  });
  // Another device has read on since this one last saved a place.
  await store.keepPlace("usr_1", "document", "doc_1", place(1));
  await store.save("usr_1", "document", "doc_1", "Text", async () => ({
    ...article,
    document: { progress: place(2) },
  }));
  const progress = async (opening: OfflineStore) =>
    (await opening.open("usr_1", "document", "doc_1"))?.document.progress;
  // This store gets no answer and must show day 2 from the saved document. It has to come first,
  // since the opening after it saves day 3.
  expect(await progress(start(files).store)).toEqual(place(2));
  expect(await progress(store)).toEqual(place(3));
});
