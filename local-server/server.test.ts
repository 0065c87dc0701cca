/*
 * Runs the server on a free port and talks to it over HTTP, as the app would, to check sign-in,
 * stored files, the test door, lost answers and restarts. Most steps share one server, whose clock
 * and records carry over from test to test. Tests that need other options start a server of their
 * own and close it themselves.
 */
import { createHash } from "node:crypto";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { createTRPCClient, httpBatchLink } from "@trpc/client";
import { signedObjectUrl } from "./http/signed-urls";
import type { AppRouter } from "./router";

type Server = Awaited<ReturnType<typeof startServer>>;

const post = (server: Server, address: string, body: unknown) =>
  fetch(`${server.baseURL}/api/auth/${address}`, {
    method: "POST",
    headers: { "content-type": "application/json", origin: server.baseURL },
    body: JSON.stringify(body),
  });

/**
 * Keeps only the name and value; attributes such as Path or HttpOnly do not belong in the cookie
 * header of a request.
 */
const cookieOf = (response: Response) => response.headers.get("set-cookie")?.split(";")[0] ?? "";

const clientOf = (server: Server, cookie = "", language = "zh-CN") =>
  createTRPCClient<AppRouter>({
    links: [
      httpBatchLink({ url: `${server.baseURL}/api/trpc`, headers: { cookie, "accept-language": language } }),
    ],
  });

const signIn = async (server: Server) =>
  cookieOf(
    await post(server, "sign-in/email", { email: "learner@example.com", password: "brimvex-learner" }),
  );

let server: Server;
beforeAll(async () => {
  server = await startServer({ port: 0 });
});
afterAll(() => server.close());

test("a code signs in once, for the address that it was sent to, and not for ever", async () => {
  const email = "fresh@example.com";
  const enter = (otp: string) => post(server, "sign-in/email-otp", { email, otp });
  const ask = async () => {
    await post(server, "email-otp/send-verification-otp", { email, type: "sign-in" });
    return server.codes.get(email) ?? "";
  };
  const code = await ask();
  // The wrong guess has to differ from the real code, so it changes to 000001 in case 000000 was
  // drawn. The right code must still work after this one miss.
  expect((await enter(code === "000000" ? "000001" : "000000")).status).toBe(400);
  const entered = await enter(code);
  expect(entered.status).toBe(200);
  // The account is new, so its subtitle language has to come from the request: "de-DE,en" is
  // expected to end up as "de".
  const client = clientOf(server, cookieOf(entered), "de-DE,en");
  await expect(client.user.me.query()).resolves.toMatchObject({ email });
  await expect(client.clientSettings.get.query()).resolves.toMatchObject({
    settings: { nativeSubtitleLanguage: "de" },
  });
  // The same code again, with no time passed on the test clock: it fails because it has been used.
  expect((await enter(code)).status).toBe(400);

  const late = await ask();
  // Moves the server's clock instead of waiting. The shift stays in place for the later tests on
  // this server.
  server.control.clock({ milliseconds: 10 * 60_000 });
  await expect((await enter(late)).json()).resolves.toMatchObject({ code: "OTP_EXPIRED" });
  await expect(clientOf(server).user.me.query()).rejects.toMatchObject({ data: { code: "UNAUTHORIZED" } });
});

test("stored objects take only the announced file, answer ranges, and close when the address runs out", async () => {
  const file = "a small picture";
  const hash = createHash("sha256").update(file);
  const slot = await clientOf(server, await signIn(server)).files.createUpload.mutate({
    fileHash: hash.digest("hex"),
    fileName: "cat.png",
    fileSize: file.length,
  });
  // Both uploads send the announced checksum in the header, so only the body tells the wrong file
  // from the right one.
  const upload = (body: string) =>
    fetch(slot.uploadSignedUrl, {
      method: "PUT",
      headers: { "x-amz-checksum-sha256": slot.checksumSha256 },
      body,
    });
  expect((await upload("another file")).status).toBe(400);
  expect((await upload(file)).status).toBe(200);

  // An address signed by the machine's time alone would be out of step with the server, whose
  // clock an earlier test has moved.
  const now = () => Date.now() + server.world.clockOffset;
  const url = signedObjectUrl({ origin: server.baseURL, now, world: server.world }, slot.file.path);
  // Both ends of a range count: bytes 2 to 6 of the 15 in "a small picture" are the five letters
  // of "small".
  const part = await fetch(url, { headers: { range: "bytes=2-6" } });
  expect([part.status, part.headers.get("content-range"), await part.text()]).toEqual([
    206,
    "bytes 2-6/15",
    "small",
  ]);
  // The signature belongs to one path, so changing the file ending is enough to have the address
  // refused.
  expect((await fetch(url.replace(".png", ".jpg"))).status).toBe(403);
  // An hour is as long as a new world lets signed addresses last.
  server.control.clock({ milliseconds: 3_600_000 });
  expect((await fetch(url)).status).toBe(403);
});

test("the door for tests opens to this machine alone, and never to a page from elsewhere", async () => {
  const open = await startServer({ port: 0, control: true });
  // Zero milliseconds leave the clock where it is, so a knock that succeeds changes nothing.
  const knock = async (address: string, origin?: string) => {
    const headers = origin ? { origin } : undefined;
    return (await fetch(`${address}/test/clock`, { method: "POST", headers, body: '{"milliseconds":0}' }))
      .status;
  };
  expect(await knock(open.baseURL)).toBe(200);
  expect(await knock(open.baseURL, open.baseURL)).toBe(200);
  expect(await knock(open.baseURL, "https://example.com")).toBe(404);
  // The shared server was started without the control option and answers as if the path did not
  // exist.
  expect(await knock(server.baseURL)).toBe(404);
  await open.close();
});

test("an answer can be lost after the work was done", async () => {
  const client = clientOf(server, await signIn(server));
  const episodeId = "epi_s1n1";
  // With "lose" the procedure runs to its end and the connection drops afterwards. The client sees
  // an error although the favorite was stored, which the next query confirms.
  server.control.trouble({ at: "favorites.toggleEpisode", kind: "lose" });
  await expect(client.favorites.toggleEpisode.mutate({ episodeId, favorited: true })).rejects.toThrow();
  await expect(client.episodes.get.query({ id: episodeId })).resolves.toMatchObject({ isFavorited: true });
});

test("sessions and records outlive a restart", async () => {
  const folder = mkdtempSync(path.join(tmpdir(), "brimvex-world-"));
  const options = { port: 0, stateFile: path.join(folder, "world.bin") };
  const before = await startServer(options);
  const cookie = await signIn(before);
  await clientOf(before, cookie).clientSettings.patch.mutate({ patch: { showTranslatedSubtitles: true } });
  // The first server has to be closed before the second one reads the same state file.
  await before.close();

  const after = await startServer(options);
  // The cookie dates from before the restart, so this needs both the session and the patched
  // settings to have survived.
  await expect(clientOf(after, cookie).clientSettings.get.query()).resolves.toMatchObject({
    revision: 2,
    settings: { showTranslatedSubtitles: true },
  });
  await after.close();
  rmSync(folder, { recursive: true });
});
