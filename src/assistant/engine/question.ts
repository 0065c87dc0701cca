import { cutText } from "@/model/cut-text";
import { deviceTimeZone } from "@/model/statistics-input";
import { type ZavAttachment, zavAttachmentPart } from "../records/attachments";
import { type ZavBrowserContext, zavBrowserPart } from "../records/browser-context";
import { type ZavContext, zavSessionContext } from "../records/contexts";
import type { ZavMessagePart } from "../records/messages";
import type { NotionReadAction } from "../records/notion-records";
import { type ZavPosition, zavExcerptLength, zavQuotedExcerptPart } from "../records/positions";
import { type ZavMaterialReference, zavContextMaterial, zavReferenceSource } from "../records/references";
import type { ZavSentenceAnalysisAction } from "../records/sentence-analysis-action";
import type { ZavSendOptions, ZavUnsentQuestion } from "./chat";

/** What is asked for. */
export type RunRequest = {
  /** Names the question at the server: asked again under the same name, it stays one question. */
  requestId: string;
  modelId?: string;
  text?: string;
  attachments?: ZavAttachment[];
  /** For a conversation that begins with this question. */
  initialReferences?: ZavMaterialReference[];
  browserContext?: ZavBrowserContext;
  notionAction?: NotionReadAction;
  sentenceAnalysisAction?: ZavSentenceAnalysisAction;
  position?: ZavPosition;
  /** The reply to this run is to be replaced. */
  retryRunId?: string;
};

/** Where the learner is. In a conversation about a material the position always names it. */
export function readerPosition(context: ZavContext, position?: ZavPosition): ZavPosition | undefined {
  const material = zavContextMaterial(context);
  return material
    ? { ...position, sourceRef: position?.sourceRef || zavReferenceSource(material) }
    : position;
}

/** A quotation from an earlier message takes the place of where the learner is. */
export function questionPosition(
  context: ZavContext,
  { quotedExcerpt, position }: Pick<ZavSendOptions, "quotedExcerpt" | "position">,
): ZavPosition {
  const asked = quotedExcerpt
    ? { excerpt: cutText(quotedExcerpt, zavExcerptLength) }
    : readerPosition(context, position);
  return { ...asked, timeZone: deviceTimeZone() ?? "UTC" };
}

/** What the learner gets back of a question. Its position is a quotation where that names no material. */
export const unsentQuestion = ({ text, attachments, position }: RunRequest): ZavUnsentQuestion => ({
  text,
  attachments,
  quotedExcerpt: position?.sourceRef ? undefined : position?.excerpt,
});

/** The question as it shows in the conversation until the server's copy arrives. */
export function questionParts({ position, text, attachments = [], browserContext }: RunRequest) {
  const quoted = zavQuotedExcerptPart(position);
  const parts: ZavMessagePart[] = quoted ? [quoted] : [];
  if (text) parts.push({ type: "text", text });
  parts.push(...attachments.map(zavAttachmentPart));
  if (browserContext) parts.push(zavBrowserPart(browserContext));
  return parts;
}

/** What the server is asked to start. */
export const startInput = (request: RunRequest, context: ZavContext, sessionId: string | undefined) => {
  const { requestId, attachments, ...asked } = request;
  return {
    ...asked,
    sessionId,
    context: zavSessionContext(context),
    clientRequestId: requestId,
    attachmentIds: attachments?.map(({ id }) => id),
  };
};
