/** The screen that a notification's data names, if it is one of ours. */
export function getReviewNotificationPathname(data: unknown) {
  const named =
    typeof data === "object" && data !== null && "pathname" in data && data.pathname === "/review";
  return named ? "/review" : null;
}
