/*
 * Drives `creatingOnce` against a small in-memory server whose requests or answers can be lost,
 * and checks both the records made and the questions asked. The steps share `records` and one
 * `create`, which remembers unanswered names, so their order matters.
 */
import { creatingOnce } from "./outcomes";

test("a lost answer makes no second record", async () => {
  const records: string[] = [];
  const lost = new TypeError("Failed to fetch");
  const asked = jest.fn();
  /** What goes wrong with the next requests, in their order. */
  let troubles: ("request lost" | "answer lost" | Error | undefined)[] = [];
  // A lost request never runs `serve`; a lost answer runs it first. The caller gets the same error
  // either way.
  const request = async <Answer>(name: string, serve: () => Answer) => {
    asked(name);
    const trouble = troubles.shift();
    if (trouble instanceof Error) throw trouble;
    const answer = trouble === "request lost" ? undefined : serve();
    if (trouble) throw lost;
    return answer as Answer;
  };
  const create = creatingOnce(
    (name: string) => request("create", () => records.push(name) && name),
    (name) => request("find", () => records.find((record) => record === name)),
    (name) => name,
  );

  troubles = ["answer lost"];
  await expect(create("found at once")).resolves.toBe("found at once");

  // The troubles hit the create, the lookup after it, and the lookup that opens the second try.
  // That try fails before creating anything, so the name stays remembered.
  troubles = ["answer lost", "request lost", "request lost"];
  await expect(create("found later")).rejects.toBe(lost);
  await expect(create("found later")).rejects.toBe(lost);
  asked.mockClear();
  await create("another");
  expect(asked.mock.calls.flat()).toEqual(["create"]);
  await expect(create("found later")).resolves.toBe("found later");

  troubles = ["request lost"];
  await expect(create("never arrived")).rejects.toBe(lost);
  await expect(create("never arrived")).resolves.toBe("never arrived");
  expect(records).toEqual(["found at once", "found later", "another", "never arrived"]);

  asked.mockClear();
  const refusal = Object.assign(new Error("No such type"), { data: { code: "BAD_REQUEST" } });
  // A refusal is not remembered, so no lookup follows it or precedes the next try.
  troubles = [refusal];
  await expect(create("refused")).rejects.toBe(refusal);
  await create("refused");
  expect(asked.mock.calls.flat()).toEqual(["create", "create"]);
});
