/**
 * Relies on the browser's own online flag and events; subscribers hear only changes, so the
 * present state comes from `readOnline`.
 */
export const readOnline = async () => navigator.onLine;

export function subscribeOnline(listener: (online: boolean) => void) {
  const online = () => listener(true);
  const offline = () => listener(false);
  window.addEventListener("online", online);
  window.addEventListener("offline", offline);
  return () => {
    window.removeEventListener("online", online);
    window.removeEventListener("offline", offline);
  };
}
