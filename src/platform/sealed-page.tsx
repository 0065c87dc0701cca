import { type Ref, useImperativeHandle, useRef } from "react";
import type { StyleProp, ViewStyle } from "react-native";
import { WebView } from "react-native-webview";
import type { ShouldStartLoadRequest } from "react-native-webview/lib/WebViewTypes";

export type SealedPageHandle = {
  /** Runs a script of ours in the page. */
  run: (script: string) => void;
};

export type SealedPageProps = {
  ref?: Ref<SealedPageHandle>;
  /** The whole page. What it may load is for its own policy to say. */
  html: string;
  title: string;
  /**
   * False for a page made of a stranger's text, which opens no frames: it then has nothing in common with us. In a
   * browser such a page posts to its `parent`.
   */
  ownOrigin?: boolean;
  /** Pages of a fixed size would burst with the larger text that Android gives to those who ask the system for it. */
  hasFixedText?: boolean;
  onLoad: () => void;
  /** What the page posts through `window.ReactNativeWebView`. */
  onMessage: (text: string) => void;
  /** The page could not be loaded, or the system has ended it. */
  onEnd: (reason: "unloadable" | "gone") => void;
  style?: StyleProp<ViewStyle>;
};

/** No server has this name. Without an address the page would be a stranger to the frames that it opens itself. */
const address = "https://sealed-page.invalid/";

const isBlank = ({ url }: ShouldStartLoadRequest) => url === "about:blank";

/** Android calls every frame the top one, and names no main document. */
const staysInside = (request: ShouldStartLoadRequest) =>
  isBlank(request) ||
  request.url === address ||
  (request.url.startsWith("blob:") && !(request.isTopFrame && request.mainDocumentURL));

/** Shows a page that has no network, no memory and no way out. */
export function SealedPage({
  ref,
  html,
  title,
  ownOrigin = true,
  hasFixedText,
  onLoad,
  onMessage,
  onEnd,
  style,
}: SealedPageProps) {
  const view = useRef<WebView<object>>(null);
  useImperativeHandle(ref, () => ({ run: (script) => view.current?.injectJavaScript(script) }));
  return (
    <WebView
      ref={view}
      source={{ html, baseUrl: ownOrigin ? address : "about:blank" }}
      accessibilityLabel={title}
      textZoom={hasFixedText ? 100 : undefined}
      // What this list leaves out would open in the system's browser.
      originWhitelist={["*"]}
      onShouldStartLoadWithRequest={ownOrigin ? staysInside : isBlank}
      // With a listener that does nothing, new windows go nowhere.
      onOpenWindow={() => {}}
      setSupportMultipleWindows
      javaScriptCanOpenWindowsAutomatically={false}
      allowsLinkPreview={false}
      incognito
      cacheEnabled={false}
      domStorageEnabled={false}
      sharedCookiesEnabled={false}
      thirdPartyCookiesEnabled={false}
      allowFileAccess={false}
      allowFileAccessFromFileURLs={false}
      allowUniversalAccessFromFileURLs={false}
      onLoad={onLoad}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onError={() => onEnd("unloadable")}
      onContentProcessDidTerminate={() => onEnd("gone")}
      onRenderProcessGone={() => onEnd("gone")}
      style={style}
    />
  );
}
