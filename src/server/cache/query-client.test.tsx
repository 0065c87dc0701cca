import { QueryObserver } from "@tanstack/react-query";
import { paidOnce } from "./paid-once";
import { queryClient } from "./query-client";
import { readAnew } from "./read-anew";

test.each([
  ["does not ask for what is merely old", {}, false, 0],
  ["asks for what was changed while it was closed", {}, true, 1],
  ["asks for what other devices change", readAnew, false, 1],
  ["does not pay again, whatever was changed", paidOnce, true, 0],
])("a screen that opens %s", async (_name, options, isChanged, calls) => {
  const load = jest.fn(async () => "new");
  const queryKey = ["record"];
  queryClient.setQueryData(queryKey, "known", { updatedAt: 1 });
  if (isChanged) await queryClient.invalidateQueries({ queryKey });

  const observer = new QueryObserver(queryClient, { queryKey, queryFn: load, ...options });
  const close = observer.subscribe(() => {});
  expect(observer.getCurrentResult().data).toBe("known");
  expect(load).toHaveBeenCalledTimes(calls);
  close();
  queryClient.clear();
});
