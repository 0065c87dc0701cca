/*
 * Draws a book inside a sealed page and lets the screen steer it through a handle. Building the
 * page's HTML mounts the page, its load event opens a reading session, and from then on the page's
 * messages go into the session, which calls back with readiness, places, selections, links and
 * failures. Commands travel the other way, through the session as scripts run in the page. The
 * session, last place, wanted size and waiting target live in refs, so they outlast renderings; a
 * failure discards page and session but keeps the other three for the next try.
 */
import { randomUUID } from "expo-crypto";
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { EbookLocator } from "@/model/ebook-locator";
import { showAlert } from "@/platform/alerts";
import { openAddress } from "@/platform/open-address";
import { SealedPage, type SealedPageHandle } from "@/platform/sealed-page";
import { failureReason } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { LoadingSkeleton } from "@/ui/skeleton";
import { useStableFunctions } from "@/ui/use-stable-functions";
import { ReaderMessage } from "../components/reader-frame";
import type { EbookCanonicalChapter } from "../records/ebook-records";
import type { OriginalArtifactRequest, OriginalEbookManifest } from "../records/original-book";
import { bookFailureText } from "./book-failure";
import type { OriginalReaderCommandPayload } from "./bridge";
import { readManifest } from "./queries";
import { createReaderPage } from "./reader-page";
import {
  type OriginalReaderLocation,
  type OriginalReaderSelection,
  OriginalReadingSession,
} from "./reading-session";

type Payload<Type> = Extract<OriginalReaderCommandPayload, { type: Type }>;

/** While the book is not shown, no page is turned; a chosen place or size waits for it. */
export type OriginalReaderHandle = {
  navigate: (target: Payload<"navigate">["target"]) => void;
  turn: (direction: Payload<"turn">["direction"]) => void;
  zoom: (scale: Payload<"zoom">["scale"]) => void;
  dismissSelection: () => void;
  location: () => OriginalReaderLocation | undefined;
  loadSource: (index: number, signal: AbortSignal) => Promise<EbookCanonicalChapter>;
};

type NativeOriginalReaderProps = {
  ref?: Ref<OriginalReaderHandle>;
  documentId: string;
  title: string;
  manifest: OriginalEbookManifest;
  /** Where to open; null for the beginning. */
  resume: EbookLocator | null;
  readSavedFile?: (request: OriginalArtifactRequest) => Promise<Uint8Array>;
  onReady: () => void;
  /**
   * Called for each failure, even when onReady never came before it.
   */
  onUnavailable: () => void;
  onLocation: (location: OriginalReaderLocation) => void;
  onSelection: (selection: OriginalReaderSelection) => void;
};

const nextFrame = () => new Promise<void>((resolve) => requestAnimationFrame(() => resolve()));

/** Shows a book in its own layout. It keeps to the manifest and the place that it was first given. */
export function NativeOriginalReader(props: NativeOriginalReaderProps) {
  const { ref, documentId, title, onReady, onUnavailable, onLocation, onSelection } = props;
  const copy = useZavCopy();
  // State keeps its initial value, so later values of these three are ignored, while the title and
  // the callbacks follow each rendering.
  const [{ manifest, resume, readSavedFile }] = useState(props);
  const [html, setHtml] = useState<string>();
  const [ready, setReady] = useState(false);
  const [failure, setFailure] = useState<string>();
  const page = useRef<SealedPageHandle>(null);
  const session = useRef<OriginalReadingSession>(undefined);
  const last = useRef<OriginalReaderLocation>(undefined);
  // Kept after sending, as each newly opened page has to be told again; a chosen target is cleared
  // once sent.
  const scale = useRef<Payload<"zoom">["scale"]>(undefined);
  const chosen = useRef<Payload<"navigate">["target"]>(undefined);

  function close() {
    session.current?.close();
    session.current = undefined;
  }

  function fail(detail: string) {
    console.warn("Could not show a book", detail);
    // Closing comes first and cuts off the session; dropping the HTML then unmounts its page, so a
    // retry begins with a fresh one.
    close();
    setHtml(undefined);
    setReady(false);
    setFailure(bookFailureText(detail));
    onUnavailable();
  }

  function load() {
    setFailure(undefined);
    createReaderPage().then(setHtml, (error: Error) => fail(error.message));
  }
  // Effect events let the effect run once on mounting and still call the functions of the latest
  // rendering.
  const start = useEffectEvent(load);
  const leave = useEffectEvent(close);
  useEffect(() => {
    start();
    return () => leave();
  }, []);

  function askForLink(url: string) {
    const open = () =>
      openAddress(url).catch(() =>
        showAlert({ title: copy("无法打开这个链接。"), message: url, buttons: [{ text: copy("好") }] }),
      );
    showAlert({
      title: copy("打开外部链接？"),
      message: url,
      buttons: [
        { text: copy("取消"), style: "cancel" },
        { text: copy("打开"), onPress: () => void open() },
      ],
    });
  }

  // A session outlives the rendering that began it.
  const events = useStableFunctions({
    ready() {
      setReady(true);
      // Sent straight to the session: setReady does not change ready within this call, so
      // sendWhenReady could still drop both commands.
      if (scale.current) session.current?.send({ type: "zoom", scale: scale.current });
      // Only the latest target has been kept, so two choices made while loading end in one jump,
      // to the second.
      if (chosen.current !== undefined) session.current?.send({ type: "navigate", target: chosen.current });
      chosen.current = undefined;
      onReady();
    },
    location(location: OriginalReaderLocation) {
      last.current = location;
      onLocation(location);
    },
    selection: onSelection,
    link: askForLink,
    failure: fail,
  });

  function open() {
    // A page that loads again gets a new session, and the former must not go on beside it.
    close();
    session.current = OriginalReadingSession.create({
      documentId,
      manifest,
      readSavedFile,
      nextFrame,
      createId: randomUUID,
      // A page that was lost goes on where it was, not where the book was first opened.
      resume: last.current?.locator ?? resume,
      refreshManifest: (signal) => readManifest(documentId, signal),
      fetcher: (url, options) => fetch(url, options),
      run: (script) => page.current?.run(script),
      events,
    });
    // By now the ref holds the session, which incoming messages and the ready handler look up
    // there.
    session.current?.open();
  }

  const sendWhenReady = (payload: OriginalReaderCommandPayload) => {
    if (ready) session.current?.send(payload);
  };
  // Without a dependency list the handle is rebuilt on each rendering, so its methods see the
  // present value of ready.
  useImperativeHandle(ref, () => ({
    navigate(target) {
      if (!ready) chosen.current = target;
      sendWhenReady({ type: "navigate", target });
    },
    turn: (direction) => sendWhenReady({ type: "turn", direction }),
    zoom(wanted) {
      scale.current = wanted;
      sendWhenReady({ type: "zoom", scale: wanted });
    },
    dismissSelection: () => session.current?.send({ type: "dismiss-selection" }),
    location: () => last.current,
    async loadSource(index, signal) {
      // Being in an async method, this throw reaches the caller as a rejected promise, like a
      // failed load.
      if (!session.current) throw new Error("Original book is not open");
      return session.current.loadChapter(index, signal).catch((error) => {
        // The message becomes the book's own failure text, and the original error stays on as its
        // cause.
        throw new Error(bookFailureText(failureReason(error)), { cause: error });
      });
    },
  }));

  if (failure) {
    return (
      <ReaderMessage>
        <DataState title="原书加载失败" detail={failure} onRetry={load} />
      </ReaderMessage>
    );
  }
  // The page has to be mounted before it can load and report ready, so until then it is only
  // transparent, hidden from screen readers and covered by the skeleton.
  return (
    <View style={styles.fill}>
      {html && (
        <View
          aria-hidden={!ready}
          importantForAccessibility={ready ? "auto" : "no-hide-descendants"}
          style={[styles.fill, !ready && styles.hidden]}
        >
          <SealedPage
            ref={page}
            html={html}
            title={title}
            hasFixedText={manifest.layout === "pre-paginated"}
            onLoad={open}
            onMessage={(text) => session.current?.receive(text)}
            onEnd={(reason) =>
              fail(reason === "gone" ? "阅读页面已关闭，请重新打开。" : "原书页面无法加载，请重试。")
            }
            style={styles.fill}
          />
        </View>
      )}
      {!ready && (
        <View style={styles.cover}>
          <ReaderMessage>
            <LoadingSkeleton label="正在打开原书…" layout="reader" />
          </ReaderMessage>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  hidden: { opacity: 0, pointerEvents: "none" },
  cover: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
});
