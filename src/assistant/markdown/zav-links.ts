/*
 * Maps an address of the web app to a route object for the matching mobile screen. The address is
 * parsed and its origin compared first; then the path is tried against the known screens in turn,
 * and the first match decides. For the reader and for playback, the passage and the learner's
 * position are merged into the route's parameters. The result is undefined where no screen fits,
 * so callers need their own way to handle such a link.
 */
import type { Href } from "expo-router";
import type { EbookLocator } from "@/model/ebook-locator";
import type { PdfLocator } from "@/model/pdf-locator";
import { webAppOrigin } from "@/server/transport/endpoints";

/** The passage that a reply of the assistant refers to. */
export type ZavLinkPassage = {
  documentSource?: { documentSectionId: string };
  sectionIndex?: number;
  pageNumber?: number;
  startTime?: number;
  ebookLocator?: EbookLocator;
  pdfLocator?: PdfLocator;
};

/** Where the learner was in the material. */
export type ZavLinkPosition = {
  sectionId?: string;
  sectionIndex?: number;
  pageNumber?: number;
  currentTime?: number;
  ebookLocator?: EbookLocator;
};

/**
 * Exactly one segment may follow the kind: "/library/books/42" matches, while
 * "/library/books/42/notes" and "/library/books/" do not.
 */
const readerPath = /^\/library\/(?:books|documents|reading)\/[^/]+$/;
const episodePath = /^\/library\/episode\/(?:video|podcast|movie)\/[^/]+$/;

function paramsOf(values: Record<string, string | number | object | undefined>) {
  // Zero passes this filter, so a start time of 0 still reaches playback as "0".
  const given = Object.entries(values).filter(([, value]) => value !== undefined && value !== "");
  return Object.fromEntries(
    given.map(([name, value]) => [name, typeof value === "object" ? JSON.stringify(value) : String(value)]),
  );
}

function readAddress(href: string) {
  const { origin } = new URL(webAppOrigin);
  // A relative address takes on the web app's origin; an absolute one keeps its own and is turned
  // down below if that differs.
  const url = new URL(href, origin);
  // Malformed percent signs make this throw, which the caller treats like an unreadable address.
  const id = decodeURIComponent(url.pathname.split("/").at(-1) ?? "");
  return url.origin === origin && id ? { url, id } : undefined;
}

/** The screen of the app that shows what a link into the web app leads to, if there is one. */
export function mobileZavDestination(
  href: string,
  passage?: ZavLinkPassage,
  position?: ZavLinkPosition,
): Extract<Href, object> | undefined {
  let address: ReturnType<typeof readAddress>;
  try {
    address = readAddress(href);
  } catch {
    // No address at all, or one that is written wrongly.
  }
  if (!address) return undefined;
  const { url, id } = address;
  if (readerPath.test(url.pathname)) {
    // Each field falls back by itself, so a passage with just a page number can be joined by the
    // learner's section.
    const params = paramsOf({
      id,
      sectionId: passage?.documentSource?.documentSectionId ?? position?.sectionId,
      sectionIndex: passage?.sectionIndex ?? position?.sectionIndex,
      pageNumber: passage?.pageNumber ?? passage?.pdfLocator?.pageNumber ?? position?.pageNumber,
      ebookLocator: passage?.ebookLocator ?? position?.ebookLocator,
      pdfLocator: passage?.pdfLocator,
    });
    return { pathname: "/reader", params };
  }
  if (episodePath.test(url.pathname))
    return {
      pathname: "/playback",
      params: paramsOf({ id, t: passage?.startTime ?? position?.currentTime }),
    };
  if (url.pathname.startsWith("/zav/")) return { pathname: "/zav", params: { sessionId: id } };
  if (url.pathname === "/learning-progress") return { pathname: "/statistics" };
  if (url.pathname === "/review") return { pathname: "/review" };
  if (url.pathname !== "/library/notebook") return undefined;
  // A missing or unknown tab opens the vocabulary.
  const tab = url.searchParams.get("tab") === "sentences" ? "sentences" : "vocabulary";
  return { pathname: "/(tabs)/learn", params: { tab } };
}
