const closed = /^\/(?:\/|(?:onboarding|login)(?:\/|$))/;

/** Where to go after onboarding. The value comes from a link: it may lead only to a screen of this app. */
export function safeOnboardingReturnTo(value: unknown) {
  // A browser drops line breaks and tabs from an address, so a path with them may name another site.
  if (typeof value !== "string" || !/^\/(?!\/)/.test(value) || /\\|\p{Cc}/u.test(value)) return "/";
  // Resolved as the router does it: "/./onboarding" would lead back here.
  return closed.test(new URL(value, "http://app").pathname) ? "/" : value;
}

/** The way back to the current screen, from what the router says about it. */
export function onboardingReturnTo(
  pathname: string,
  params: Record<string, string | string[] | undefined>,
  segments: readonly string[],
) {
  // The values of "[id]" and "[...path]" stand in the path already.
  const dynamic = new Set(segments.map((segment) => /^\[(?:\.\.\.)?(.+)\]$/.exec(segment)?.[1]));
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(params)) {
    if (value === undefined || dynamic.has(name)) continue;
    for (const one of [value].flat()) query.append(name, one);
  }
  const text = query.toString();
  return safeOnboardingReturnTo(text ? `${pathname}?${text}` : pathname);
}
