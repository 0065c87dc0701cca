import { useInView } from "./use-in-view";

const always = () => true;

/**
 * The `refetchInterval` of a query that is read every so many milliseconds, as long as `isDue` says so and the learner
 * can look at its part of the screen. While the app is away, the cache itself rests.
 */
export function usePolling<Data>(milliseconds: number, isDue: (data: Data | undefined) => boolean = always) {
  const isInView = useInView();
  return ({ state }: { state: { data: Data | undefined } }) => isInView && isDue(state.data) && milliseconds;
}
