import { type Href, useRouter } from "expo-router";

/** Goes back, or to the given screen when a link opened this one and there is nothing to go back to. */
export function useBack(fallback: Href) {
  const router = useRouter();
  return () => (router.canGoBack() ? router.back() : router.replace(fallback));
}
