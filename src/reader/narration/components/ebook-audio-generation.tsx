/*
 * Offers one chapter for narration in two presses. The first press asks for a quote for the chosen
 * voice, and its answer puts the price on the panel and turns the button into a confirmation. The
 * second sends the same request with the fingerprint of that quote. Quote and generation are
 * separate mutations, and each step resets the other, so that price, error and success message
 * belong to the latest step.
 */
import { useEffect, useState } from "react";
import { creditsText } from "@/account/credit-amounts";
import { CreditReason } from "@/account/credit-reason";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { failureText } from "@/server/transport/failure-text";
import { PrimaryButton } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import type { EbookAudioListing } from "../ebook-audio-listing";
import { type EbookEdition, useChapterTitle, useGenerateNarration, useNarrationQuote } from "../queries";

type EbookAudioGenerationProps = {
  edition: EbookEdition;
  listing: EbookAudioListing;
  chapter: number;
};

const readingMs = 600;

/** False for a moment after the price has come: the second of two quick presses must not pay what nobody has read. */
function useShownLongEnough(price: object | undefined) {
  // Holds the price object itself, not its amount: a new quote with an equal amount has to be
  // shown for the full time again. Without a price both sides are undefined and the result is
  // true, so the caller also checks that there is a price.
  const [read, setRead] = useState<object>();
  useEffect(() => {
    if (!price) return;
    // A price that is replaced or reset before the 600 ms are over takes its timer with it and
    // never counts as read.
    const timer = setTimeout(() => setRead(price), readingMs);
    return () => clearTimeout(timer);
  }, [price]);
  return read === price;
}

/** Has a chapter narrated by a voice of the learner's choice, once they have seen the price. */
export function EbookAudioGeneration({ edition, listing, chapter }: EbookAudioGenerationProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { voices, contentChecksum } = listing;
  const [chosenVoice, setChosenVoice] = useState<string>();
  // Falls back to the first voice before any choice, and when the chosen one is no longer listed.
  // It is undefined only for an empty list.
  const voice = voices.find(({ id }) => id === chosenVoice) ?? voices[0];
  const quote = useNarrationQuote();
  const generation = useGenerateNarration(edition);
  const isExplained = useIsExplainedByCredits(generation.error);
  const chapterTitle = useChapterTitle(edition, chapter);
  const price = quote.data;
  const isShownLongEnough = useShownLongEnough(price);
  // Stands after the hooks, which have to run in the same order on every render.
  if (!voice) return null;

  const isBusy = quote.isPending || generation.isPending;
  function press() {
    if (!voice) return;
    const request = {
      documentId: edition.documentId,
      contentChecksum,
      chapters: [chapter],
      voice: voice.id,
    };
    if (price) {
      // Takes the price away before paying. Once the generation has ended, well or badly, the next
      // press asks for a new quote instead of sending the old fingerprint again.
      quote.reset();
      generation.mutate({ ...request, fingerprint: price.fingerprint });
    } else {
      // Clears the outcome of the last generation, which would otherwise stay below the button
      // while a new price is fetched and shown.
      generation.reset();
      quote.mutate(request);
    }
  }

  const error = quote.error ?? generation.error;
  const message = error
    ? failureText(error, copy("请重试。", "Please try again."))
    : generation.isSuccess && "音频已加入生成队列。";
  return (
    <Surface>
      <Text accessibilityRole="header" aria-level={2} style={kit.cardTitle}>
        {fillCopy("生成第 {chapter} 章音频", { chapter: chapter + 1 })}
      </Text>
      {chapterTitle && <Text localize={false}>{chapterTitle}</Text>}
      <SideBySide>
        {voices.map(({ id, name }) => (
          <Pill
            key={id}
            localize={false}
            label={name}
            active={id === voice.id}
            disabled={isBusy}
            onPress={() => {
              // The quote was asked for with the previous voice. If it stayed, the confirmation
              // would send its fingerprint together with the new voice.
              quote.reset();
              generation.reset();
              setChosenVoice(id);
            }}
          />
        ))}
      </SideBySide>
      {price && (
        <Text localize={false}>{`${copy("本次所需积分")} ${creditsText(price.amount, language)}`}</Text>
      )}
      <PrimaryButton disabled={isBusy || (price !== undefined && !isShownLongEnough)} onPress={press}>
        {isBusy ? "处理中…" : price ? "确认生成" : "查看所需积分"}
      </PrimaryButton>
      <CreditReason failure={generation.error} isExplained={isExplained}>
        {message && (
          <Text accessibilityLiveRegion="polite" style={kit.meta}>
            {message}
          </Text>
        )}
      </CreditReason>
    </Surface>
  );
}
