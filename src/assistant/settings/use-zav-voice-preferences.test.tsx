import { act, waitFor } from "@testing-library/react-native";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { renderWithCache } from "@/server/data/fake-server";
import { useZavVoicePreferences } from "./use-zav-voice-preferences";

const render = (userId: string) => {
  const { result } = renderWithCache(() => useZavVoicePreferences(userId));
  return { read: () => result.current.query, save: () => result.current.save };
};
const defaults = { speech: "longanyang", call: "longanqian" };

test("a choice shows at once, stays on the device, and is the account's alone", async () => {
  const first = render("ada");
  await waitFor(() => expect(first.read().data).toEqual(defaults));
  const chosen = { speech: "longyingtao_v3", call: "longanlufeng" } as const;
  await first.save().mutateAsync(chosen);
  await waitFor(() => expect(first.read().data).toEqual(chosen));

  const [again, other] = [render("ada"), render("bob")];
  await waitFor(() => expect(again.read().data).toEqual(chosen));
  await waitFor(() => expect(other.read().data).toEqual(defaults));
});

test("a stored choice that cannot be read is an error once, and the retry begins anew", async () => {
  await writeSetting("brimvex.zav.voice.cleo", '{"speech":"a voice of a newer app"}');
  const voices = render("cleo");
  await waitFor(() => expect(voices.read().isError).toBe(true));
  await act(() => voices.read().refetch());
  await waitFor(() => expect(voices.read().data).toEqual(defaults));
  expect(JSON.parse((await readSetting("brimvex.zav.voice.cleo")) ?? "")).toEqual(defaults);
});
