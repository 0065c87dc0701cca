/*
 * Holds each run open by hand to check that a press during it is dropped, and that the next one
 * works after a failure.
 */
import { waitFor } from "@testing-library/react-native";
import { renderWithCache } from "../data/fake-server";
import { useSingleMutation } from "./use-single-mutation";

test("a press starts nothing while another one runs, and no wish is left waiting", async () => {
  const runs: { input: string; succeed: () => void; fail: (error: Error) => void }[] = [];
  const { result } = renderWithCache(() =>
    useSingleMutation({
      mutationFn: (input: string) =>
        new Promise<void>((succeed, fail) => void runs.push({ input, succeed, fail })),
    }),
  );
  const { mutate, mutateAsync } = result.current;
  mutate("first");
  mutate("first");
  // `mutate` swallows the refusal, but `mutateAsync` must pass it on to its caller.
  await expect(mutateAsync("other")).rejects.toThrow();
  await waitFor(() => expect(runs).toHaveLength(1));
  // The screen still hears of the running one.
  result.current.reset();
  // The failure shows only because the reset during the run was ignored; it also frees the way for
  // "second".
  runs[0]?.fail(new Error("offline"));
  await waitFor(() => expect(result.current.isError).toBe(true));
  const second = mutateAsync("second");
  await waitFor(() => expect(runs.map(({ input }) => input)).toEqual(["first", "second"]));
  runs[1]?.succeed();
  await second;
});
