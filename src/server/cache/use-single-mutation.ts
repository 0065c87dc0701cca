import { type MutateOptions, type UseMutationOptions, useMutation } from "@tanstack/react-query";
import { useRef } from "react";

/** A mutation of which one runs at a time: the second of two quick presses comes before the screen is drawn again. */
export function useSingleMutation<Data, Input>(options: UseMutationOptions<Data, Error, Input>) {
  const mutation = useMutation(options);
  // The mutation is another object at each drawing, this is not: rows that are given `mutate` need not be drawn anew.
  const { mutateAsync } = mutation;
  const busy = useRef(false);
  const mutate = (input: Input, callbacks?: MutateOptions<Data, Error, Input>) => {
    if (busy.current) return;
    busy.current = true;
    const free = () => {
      busy.current = false;
    };
    // The screen reads a failure from the mutation itself.
    mutateAsync(input, callbacks).then(free, free);
  };
  return { ...mutation, mutate };
}
