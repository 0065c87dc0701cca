/*
 * Checks the voice hook against the settings store: sharing between readers, separation of
 * accounts, and recovery from unreadable text. Each test uses user ids of its own, so what one
 * leaves in the store does not reach another.
 */
import { waitFor } from "@testing-library/react-native";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { renderWithCache } from "@/server/data/fake-server";
import { useZavVoicePreferences } from "./use-zav-voice-preferences";

const render = (userId: string) => renderWithCache(() => useZavVoicePreferences(userId)).result;
const defaults = { speech: "longanyang", call: "longanqian" };

test("a choice shows at once, stays on the device, and is the account's alone", async () => {
  // Two readers of one account show that a save reaches those that did not make it.
  const [first, again, other] = [render("ada"), render("ada"), render("bob")];
  await waitFor(() => expect(first.current.voices).toEqual(defaults));
  const chosen = { speech: "longyingtao_v3", call: "longanlufeng" } as const;
  await first.current.save.mutateAsync(chosen);
  await waitFor(() => expect(again.current.voices).toEqual(chosen));
  expect(other.current.voices).toEqual(defaults);
  expect(await readSetting("brimvex.zav.voice.ada")).toBe(JSON.stringify(chosen));
});

// The first text is not JSON at all; the second is, but fails the schema. Both end as null in the
// hook.
test.each([
  ["cleo", "{"],
  ["dora", '{"speech":"a voice of a newer app"}'],
])("what %s has stored cannot be read: that is an error, and the retry begins anew", async (userId, text) => {
  const key = `brimvex.zav.voice.${userId}`;
  // Written before the hook is rendered, so that its first read meets the bad text.
  await writeSetting(key, text);
  const voices = render(userId);
  await waitFor(() => expect(voices.current.error).toBeDefined());
  expect(voices.current.voices).toBeUndefined();
  voices.current.retry();
  await waitFor(() => expect(voices.current).toMatchObject({ voices: defaults, error: undefined }));
  // The retry must also replace the stored text, or the next start would meet the same error.
  expect(JSON.parse((await readSetting(key)) ?? "")).toEqual(defaults);
});
