import { useEffect, useState } from "react";
import { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { failureText } from "@/server/transport/failure-text";
import { isGone } from "@/server/transport/outcomes";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import type { ZavUnsentQuestion } from "../engine/chat";
import { useMobileZavChat } from "../engine/use-mobile-zav-chat";
import { useMobileZavImageDraft } from "../images/use-mobile-zav-image-draft";
import type { ZavContext } from "../records/contexts";
import type { ZavSource } from "../records/messages";
import type { ZavPosition } from "../records/positions";
import { useMobileZavSpeech } from "../voice/use-mobile-zav-speech";
import { MessageScroll } from "./message-scroll";
import type { ZavSuggestion } from "./suggestions";
import { useReadAgain } from "./use-read-again";

export type MobileZavConversationProps = {
  context: ZavContext;
  /** Where the learner is in the material, asked for with each question. */
  position?: () => ZavPosition | undefined;
  /** Waits in the composer. */
  initialQuestion?: string;
  /** Raised whenever that question is asked anew: it then takes the place of an earlier one, never of own words. */
  presented?: number;
  initialSessionId?: string;
  /** A message to begin at, and words to show at its head. */
  focusMessageId?: string;
  focusMessageText?: string;
  mode?: "panel" | "standalone";
  /** False while the sheet around the conversation is closed. */
  active?: boolean;
};

/** What the composer holds. */
type QuestionDraft = {
  text: string;
  /** The suggestion that was taken over, as long as its place goes along. */
  starter?: ZavSuggestion;
  quotedExcerpt?: string;
};

const emptyDraft: QuestionDraft = { text: "" };

export type ConversationView = ReturnType<typeof useConversationView>;

/** One conversation on screen: which one it is, what is being written, and the services that it lives on. */
export function useConversationView(props: MobileZavConversationProps) {
  const { context, position, initialQuestion = "", presented, focusMessageId } = props;
  const { mode = "panel", active = true } = props;
  const { settings, patch, userId } = useMobileZavSettings();
  const [opened, setOpened] = useState({
    sessionId: props.initialSessionId,
    newDraft: false,
    /** Raised by each new conversation, which would otherwise look like the one before. */
    draftVersion: 0,
  });
  const [draft, setDraft] = useState<QuestionDraft>({ text: initialQuestion });
  const [offer, setOffer] = useState({ presented, question: initialQuestion });
  if (offer.presented !== presented) {
    setOffer({ presented, question: initialQuestion });
    const isOwn = draft.text.trim() !== "" && draft.text !== offer.question;
    // A quotation waits for a question of the learner's, which this one takes the place of.
    if (!isOwn && (initialQuestion || !draft.quotedExcerpt)) setDraft({ text: initialQuestion });
  }
  const [failure, setFailure] = useState<{ text: string; cause?: unknown }>();
  const isExplained = useIsExplainedByCredits(failure?.cause);
  const setError = (text: string | undefined) => setFailure(text === undefined ? undefined : { text });
  const [layer, setLayer] = useState<"history" | "outline">();
  const [noteToSave, saveNote] = useState<{ text: string; source?: ZavSource }>();
  const [textToSelect, selectText] = useState<{ text: string; typed: boolean; sourceMessage: ZavSource }>();
  const modelChange = useOneAtATime<"model">();
  const { isMounted } = modelChange;
  const [scroll] = useState(() => new MessageScroll(focusMessageId));

  /** Tells of a failure, in words of the app where its own would help nobody. */
  const report = (otherwise: string) => (cause: unknown) => {
    if (isMounted()) setFailure({ text: failureText(cause, otherwise), cause });
  };

  const chat = useMobileZavChat({
    context,
    position,
    active,
    mode: context.type === "sentence" ? "panel" : mode,
    ...opened,
    cancelOnUnmount: false,
  });
  const isThere = chat.loading || chat.messages.some(({ id }) => id === focusMessageId);
  const focus = isThere ? focusMessageId : undefined;
  useEffect(() => scroll.focusOn(focus), [scroll, focus]);
  const name = opened.sessionId ?? (opened.newDraft ? "new" : "latest");
  const scope = `${JSON.stringify(context)}:${name}:${opened.draftVersion}`;
  const images = useMobileZavImageDraft(JSON.stringify(context), report("图片处理失败，请重试。"));
  const { confirmSent } = images;
  const hasArrived = chat.lastRun !== undefined && !chat.unsent;
  useEffect(() => {
    if (hasArrived) confirmSent();
  }, [hasArrived, confirmSent]);
  /** A question that never got through waits before what the composer holds. */
  function takeBack({ text, quotedExcerpt, attachments }: ZavUnsentQuestion) {
    setDraft((before) => ({
      ...before,
      text: [text, before.text].filter(Boolean).join("\n"),
      quotedExcerpt: before.quotedExcerpt ?? quotedExcerpt,
    }));
    images.restoreUnsent(attachments);
  }
  const addToDraft = (text: string) =>
    setDraft((before) => ({
      ...before,
      text: [before.text.trimEnd(), text].filter(Boolean).join("\n"),
    }));
  const speech = useMobileZavSpeech({
    userId,
    chat,
    scope,
    enabled: active && chat.ready,
    busy: chat.busy,
    appendDraft: addToDraft,
    report(cause) {
      // The conversation itself tells that it has been deleted, and leads on.
      if (isGone(cause)) chat.refresh().catch(chat.reportError);
      else report("语音失败，请重试。")(cause);
    },
    withdraw: (cause) => setFailure((shown) => (shown?.cause === cause ? undefined : shown)),
  });
  const readAgain = useReadAgain(chat, { settings, userId });
  /** While a reply is written or a voice is heard, the conversation is not left. */
  const isHeld = chat.busy || speech.locked;

  function clearComposer() {
    images.clear();
    setDraft(emptyDraft);
  }
  function change(next: typeof opened) {
    setOpened(next);
    selectText(undefined);
    setError(undefined);
  }
  function chooseSession(sessionId: string) {
    if (isHeld) return;
    clearComposer();
    change({ ...opened, sessionId, newDraft: false });
    setLayer(undefined);
  }
  /** What waits in the composer goes along. */
  function beginAnew() {
    change({ sessionId: undefined, newDraft: true, draftVersion: opened.draftVersion + 1 });
    setLayer((open) => (open === "history" ? open : undefined));
  }
  function newSession() {
    if (isHeld) return;
    clearComposer();
    beginAnew();
  }

  return {
    context,
    position,
    mode,
    active,
    focusMessageId,
    focusMessageText: props.focusMessageText,
    settings,
    patch,
    userId,
    chat,
    images,
    speech,
    scroll,
    isHeld,
    readAgain,
    draft,
    setDraft,
    takeBack,
    error: isExplained ? undefined : failure?.text,
    setError,
    report,
    modelChange,
    chooseSession,
    newSession,
    beginAnew,
    layer,
    setLayer,
    noteToSave,
    saveNote,
    textToSelect,
    selectText,
  };
}
