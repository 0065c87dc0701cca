import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef } from "react";
import { View } from "react-native";
import type { SealedPageProps } from "./sealed-page";

/**
 * Shows a page that has no network, no memory and no way out. With an origin of its own it shares ours, or it could not
 * reach the frames that it opens itself: then its own policy is all that keeps what they show from us.
 */
export function SealedPage({
  ref,
  html,
  title,
  ownOrigin = true,
  onLoad,
  onMessage,
  onEnd,
  style,
}: SealedPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const loaded = useEffectEvent(onLoad);
  const posted = useEffectEvent(onMessage);
  const ended = useEffectEvent(onEnd);
  useImperativeHandle(ref, () => ({
    run(text) {
      const page = frame.current?.contentDocument;
      const script = page?.createElement("script");
      if (!page || !script) return;
      script.nonce = page.querySelector("script")?.nonce ?? "";
      script.textContent = text;
      page.body.append(script);
      script.remove();
    },
  }));

  useLayoutEffect(() => {
    const element = frame.current;
    let isLoaded = false;
    const load = () => {
      // Whatever comes after the page has taken its place.
      if (isLoaded) return ended("gone");
      isLoaded = true;
      const channel = { postMessage: (text: string) => posted(text) };
      if (ownOrigin) Object.assign(element?.contentWindow ?? {}, { ReactNativeWebView: channel });
      loaded();
    };
    const hear = ({ source, data }: MessageEvent<unknown>) => {
      if (source === element?.contentWindow && typeof data === "string") posted(data);
    };
    element?.addEventListener("load", load);
    if (!ownOrigin) window.addEventListener("message", hear);
    return () => {
      element?.removeEventListener("load", load);
      window.removeEventListener("message", hear);
    };
  }, [ownOrigin]);

  return (
    <View style={style}>
      <iframe
        ref={frame}
        title={title}
        srcDoc={html}
        sandbox={ownOrigin ? "allow-scripts allow-same-origin" : "allow-scripts"}
        style={{ flex: 1, border: 0 }}
      />
    </View>
  );
}
