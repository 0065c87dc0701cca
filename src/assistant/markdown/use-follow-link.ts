import { useRouter } from "expo-router";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";
import { mobileZavEnabled } from "@/platform/build-flags";
import { openAddress } from "@/platform/open-address";
import { mobileZavDestination } from "./zav-links";

/** Opens a link of the assistant: in the app where it has a screen for it, else in the browser. */
export function useFollowLink() {
  const router = useRouter();
  const copy = useZavCopy();
  return (...link: Parameters<typeof mobileZavDestination>) => {
    const [href] = link;
    const destination = mobileZavDestination(...link);
    // Without the assistant its conversations can be read on the web alone.
    if (destination && (mobileZavEnabled || destination.pathname !== "/zav")) return router.push(destination);
    if (!/^https?:\/\//i.test(href)) return;
    openAddress(href).catch(() => showAlert({ title: copy("无法打开链接"), buttons: [] }));
  };
}
