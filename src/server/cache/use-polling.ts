import { useInView } from "./use-in-view";

const always = () => true;

/**
 * The `refetchInterval` of whatever is read every so many milliseconds, as long as `isDue` says so. Nobody looks, nobody
 * asks: it rests while the query's part of the screen is out of view. The cache itself rests while the app is away.
 */
export function usePolling<Data>(milliseconds: number, isDue: (data: Data | undefined) => boolean = always) {
  const isInView = useInView();
  return ({ state }: { state: { data: Data | undefined } }) => isInView && isDue(state.data) && milliseconds;
}
