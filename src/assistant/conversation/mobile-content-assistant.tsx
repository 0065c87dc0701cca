import { cutText } from "@/model/cut-text";
import type { ZavContentContext, ZavContext } from "../records/contexts";
import { type ZavPosition, zavExcerptLength } from "../records/positions";
import { MobileZavConversation } from "./mobile-zav-conversation";

export type MobileContentAssistantProps = {
  initialQuestion?: string;
  /** Null as long as no material is loaded. */
  getContext: () => ZavContentContext | null;
  getPosition?: () => ZavPosition | undefined;
  active?: boolean;
  /** Raised whenever the question is asked anew. */
  presented?: number;
};

/** Talks about the material that is open; with another one it begins afresh. */
export function MobileContentAssistant({
  initialQuestion,
  presented,
  getContext,
  getPosition,
  active = true,
}: MobileContentAssistantProps) {
  const content = getContext();
  if (!content) return null;
  const context = contextOf(content);
  return (
    <MobileZavConversation
      key={`${context.type}:${context.id}`}
      context={context}
      active={active}
      initialQuestion={initialQuestion}
      presented={presented}
      position={getPosition ?? (() => positionOf(getContext()))}
    />
  );
}

const contextOf = (content: ZavContentContext): ZavContext =>
  "documentContext" in content
    ? { type: "document", id: content.documentContext.documentId }
    : { type: "episode", id: content.episodeContext.episodeId };

/** Where the learner is, as far as the material itself tells. */
function positionOf(content: ZavContentContext | null): ZavPosition | undefined {
  if (!content) return undefined;
  if ("documentContext" in content) {
    const { currentSectionIndex, currentSectionText } = content.documentContext;
    return { sectionIndex: currentSectionIndex, excerpt: cutText(currentSectionText, zavExcerptLength) };
  }
  const { currentTime, currentCue } = content.episodeContext;
  return { currentTime, excerpt: currentCue ? cutText(currentCue.text, zavExcerptLength) : undefined };
}
