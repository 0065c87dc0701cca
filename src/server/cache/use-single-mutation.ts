import {
  type UseMutateAsyncFunction,
  type UseMutationOptions,
  type UseMutationResult,
  useMutation,
} from "@tanstack/react-query";
import { useRef } from "react";

/**
 * A mutation of which one runs at a time, as every press of a button wants it: the second of two quick ones comes
 * before the screen is drawn again. Where several changes may run side by side, take `useMutation` and say why.
 */
export function useSingleMutation<Data, Input = void, Prepared = unknown>(
  options: UseMutationOptions<Data, Error, Input, Prepared>,
): UseMutationResult<Data, Error, Input, Prepared> {
  // biome-ignore lint/plugin: the one that all others are made of
  const mutation = useMutation(options);
  // The mutation is another object at each drawing, these are not: rows that are given `mutate` need not be drawn anew.
  const { mutateAsync: run, reset: forget } = mutation;
  const busy = useRef(false);
  const mutateAsync: UseMutateAsyncFunction<Data, Error, Input, Prepared> = (...press) => {
    // A caller that awaits the answer must neither wait for ever nor get that of the change before.
    if (busy.current) return Promise.reject(new Error("The change before this one is still on its way."));
    busy.current = true;
    return run(...press).finally(() => {
      busy.current = false;
    });
  };
  return {
    ...mutation,
    mutateAsync,
    // The screen reads a failure from the mutation itself.
    mutate: (...press) => void mutateAsync(...press).catch(() => {}),
    /** What is on its way stays in view, or the screen would offer what cannot run yet. */
    reset: () => {
      if (!busy.current) forget();
    },
  };
}
