import type { ZavUnsentQuestion } from "../engine/chat";
import { useZavModelPreference } from "../engine/model-preference";
import { useChangingButton } from "./use-changing-button";
import type { ConversationView } from "./use-conversation-view";

/** Whether a question can go, and what sends it. */
export function useComposer(view: ConversationView) {
  const { chat, images, speech, draft, setDraft, setError, report, modelChange, scroll } = view;
  const preference = useZavModelPreference();
  const changingButton = useChangingButton(chat.busy, speech.locked);
  const isChangingModel = modelChange.running !== undefined;
  const text = draft.text.trim();
  const hasImages = images.items.length > 0;
  const isEmpty = text === "" && !hasImages;
  const { supportsImages = false } = chat.models.find(({ id }) => id === chat.modelId) ?? {};
  const canAsk =
    chat.ready &&
    chat.credits.canGenerate &&
    chat.modelId !== undefined &&
    !isChangingModel &&
    !chat.toolsPending;
  const takesNoPictures = hasImages && !supportsImages;
  const canSend = canAsk && !isEmpty && !speech.locked && !images.picking && images.ready && !takesNoPictures;

  async function send() {
    if (!canSend || chat.busy) return;
    setError(undefined);
    scroll.followEnd();
    let isSubmitted = false;
    const onSubmitted = (unsent: ZavUnsentQuestion = {}) => {
      isSubmitted = true;
      // The same question typed again takes its place, unless that one had pictures, which would be lost.
      const back = unsent.text === text && !unsent.attachments?.length ? {} : unsent;
      images.release(back.attachments);
      setDraft({ text: back.text ?? "", quotedExcerpt: back.quotedExcerpt });
    };
    const position = draft.starter?.position;
    const { quotedExcerpt } = draft;
    try {
      await chat.send(text, { attachments: images.attachments(), position, quotedExcerpt, onSubmitted });
    } catch (error) {
      restore(isSubmitted);
      report("发送失败，请重试。")(error);
    }
  }
  const restore = (isSubmitted: boolean) => {
    if (!isSubmitted && modelChange.isMounted()) setDraft((before) => ({ ...before, text }));
  };

  const changeModel = (id: string) =>
    modelChange.run("model", async () => {
      setError(undefined);
      try {
        await preference.save(id);
        chat.selectModel(id);
      } catch (error) {
        report("模型设置保存失败。")(error);
      }
    });

  return {
    send,
    changeModel,
    changingButton,
    isChangingModel,
    canSend,
    takesNoPictures,
    /** Also without a question: a voice asks it. */
    canSpeak: canAsk && !chat.busy,
    /** The last place of the composer begins a call as long as there is nothing to send. */
    offersCall: speech.callAvailable && isEmpty && !chat.busy,
  };
}
