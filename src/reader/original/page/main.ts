import "./older-web-views";

import { cutText } from "@/model/cut-text";
import type { OriginalArtifactRequest } from "../../records/original-book";
import type { OriginalReaderCommand, OriginalReaderIdentity, OriginalReaderMessagePayload } from "../bridge";
import { longestOriginalReaderMessage } from "../bridge-limits";
import { BookView } from "./book-view";

// Runs in a page without a network, next to a book that nobody has vouched for: all it needs comes over the bridge.

type Channel = { postMessage: (text: string) => void };
type Request = { parts: Uint8Array[]; resolve: (bytes: Uint8Array) => void; reject: (error: Error) => void };

let identity: OriginalReaderIdentity | undefined;
let view: BookView | undefined;
const requests = new Map<string, Request>();

function post(payload: OriginalReaderMessagePayload) {
  const channel = (window as { ReactNativeWebView?: Channel }).ReactNativeWebView;
  if (!identity || !channel) return;
  const write = (changed: OriginalReaderMessagePayload) =>
    JSON.stringify({ version: 1, identity, payload: changed });
  let text = write(payload);
  // The app refuses more, and a place without its words is still a place.
  if (text.length > longestOriginalReaderMessage && payload.type === "location") {
    text = write({ ...payload, wordKeys: undefined, excerpt: cutText(payload.excerpt ?? "", 1_000) });
  }
  channel.postMessage(text);
}

function fail(error: unknown) {
  const message = error instanceof Error ? error.message : String(error);
  post({ type: "error", message: message.slice(0, 2_000) || "Error" });
}

/** Browsers have a function for it, but only for pages from a safe address. */
const randomId = () =>
  "10000000-1000-4000-8000-100000000000".replace(/[018]/g, (digit) => {
    const random = crypto.getRandomValues(new Uint8Array(1))[0] ?? 0;
    return (Number(digit) ^ (random & (15 >> (Number(digit) / 4)))).toString(16);
  });

const requestArtifact = (artifact: OriginalArtifactRequest) =>
  new Promise<Uint8Array>((resolve, reject) => {
    const requestId = randomId();
    requests.set(requestId, { parts: [], resolve, reject });
    post({ type: "artifact", requestId, artifact });
  });

/** A plain loop: books come in hundreds of parts, and a call for each byte takes five times as long. */
function fromBase64(base64: string) {
  const text = atob(base64);
  const bytes = new Uint8Array(text.length);
  for (let index = 0; index < text.length; index++) bytes[index] = text.charCodeAt(index);
  return bytes;
}

function takePart(requestId: string, base64: string, final: boolean) {
  const request = requests.get(requestId);
  if (!request) return;
  request.parts.push(fromBase64(base64));
  if (!final) return;
  requests.delete(requestId);
  const bytes = new Uint8Array(request.parts.reduce((length, part) => length + part.length, 0));
  let offset = 0;
  for (const part of request.parts) {
    bytes.set(part, offset);
    offset += part.length;
  }
  request.resolve(bytes);
}

function close() {
  const closing = view;
  view = undefined;
  requests.clear();
  identity = undefined;
  closing?.close();
}

async function obey({ identity: sender, payload }: OriginalReaderCommand) {
  if (payload.type === "open") {
    close();
    identity = sender;
    const bytes = await requestArtifact({ kind: "package" });
    view = await BookView.open(bytes, payload.descriptor, post);
    await view.start(payload.resume);
    post({ type: "ready" });
    return;
  }
  if (sender.sessionId !== identity?.sessionId) return;
  switch (payload.type) {
    case "artifact":
      return takePart(payload.requestId, payload.base64, payload.final);
    case "artifact-error": {
      const request = requests.get(payload.requestId);
      requests.delete(payload.requestId);
      return request?.reject(new Error(payload.message));
    }
    case "turn":
      return view?.turn(payload.direction);
    case "navigate":
      return view?.navigate(payload.target);
    case "zoom":
      return view?.zoom(payload.scale);
    case "dismiss-selection":
      return view?.deselect();
    case "close":
      return close();
  }
}

Object.assign(window, {
  brimvexOriginalReader: {
    receive(command: OriginalReaderCommand) {
      if (command.version !== 1) return;
      // A book that can't be opened is the end; one that can't be turned for once is still there to read.
      obey(command).catch(command.payload.type === "open" ? fail : console.warn);
    },
  },
});
