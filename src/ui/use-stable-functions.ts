import { useLayoutEffect, useRef, useState } from "react";

type Functions = Record<string, (...values: never[]) => unknown>;

/** The same functions for the life of a component, each doing what the latest one given does: for memoised rows. */
export function useStableFunctions<Named extends Functions>(functions: Named): Named {
  const latest = useRef(functions);
  useLayoutEffect(() => {
    latest.current = functions;
  });
  const [stable] = useState(
    () =>
      Object.fromEntries(
        Object.keys(functions).map((name) => [
          name,
          (...values: never[]) => latest.current[name]?.(...values),
        ]),
      ) as Named,
  );
  return stable;
}
