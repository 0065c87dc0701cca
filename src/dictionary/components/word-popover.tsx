/*
 * Shows the look-up of a selected word in one of three frames: a side pane, a card near the tap,
 * or a sheet with the full meaning. The outer component turns the selection into a key, and the
 * inner one runs the look-up and hands its state to the header and content. Opening the sheet and
 * going back only flips local state, so the component that owns the look-up stays mounted
 * throughout.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useIsFocused } from "expo-router";
import { useState } from "react";
import { Pill } from "@/ui/pill";
import { SidePane } from "@/ui/side-pane";
import { cancelGeneration } from "../queries";
import { useWordLookup, type WordLookupSelection } from "../use-word-lookup";
import { ContextMeaning, hasContextNews } from "./context-meaning";
import { DictionarySection, ReadLookupNotice } from "./dictionary-section";
import { FloatingCard } from "./floating-card";
import { FullMeaningSheet } from "./full-meaning-sheet";
import { LookupHeader } from "./lookup-header";
import { SaveError } from "./save-error";

type WordPopoverProps = {
  selection: WordLookupSelection | null;
  inline: boolean;
  contextFirst: boolean;
  sourceLanguage: string;
  translationLanguage: string;
  onClose: () => void;
};

export function WordPopover({ selection, ...props }: WordPopoverProps) {
  if (!selection) return null;
  const { word, sentence, source, occurrenceId, start, end } = selection;
  const { sourceLanguage, translationLanguage } = props;
  // Encoded as a JSON array, so neighbouring values can't run together: "ab", "c" and "a", "bc"
  // give different keys.
  const place = [word, sentence, source, occurrenceId, start, end];
  return (
    // The same word of the same place keeps its state when it is tapped again; another one starts afresh.
    <ActiveWordPopover
      key={JSON.stringify([...place, sourceLanguage, translationLanguage])}
      selection={selection}
      {...props}
    />
  );
}

function ActiveWordPopover({
  selection,
  inline,
  contextFirst,
  sourceLanguage,
  translationLanguage,
  onClose,
}: WordPopoverProps & { selection: WordLookupSelection }) {
  const { word, sentence, start, end, source, occurrenceId } = selection;
  const input = { word, sentence, start, end, source, sourceLanguage, translationLanguage };
  const [full, setFull] = useState(false);
  const lookup = useWordLookup({ ...input, occurrenceId }, { contextFirst, full });
  const cache = useQueryClient();
  // The cancellation isn't awaited, so the frame can go at once. Closing the sheet doesn't pass
  // through here: it resets full, and the card or pane comes back with generation left alone.
  const close = () => {
    void cancelGeneration(cache, input);
    onClose();
  };
  // Cards and sheets lie above all screens: behind one that was opened from here they wait for the learner's return.
  const inView = useIsFocused();
  // Must stay below the hooks, which have to run in the same order at each render. Returning null
  // hides the frame but keeps the state, so an open sheet is open again on return. An inline pane
  // is part of its screen and stays.
  if (!inView && !inline) return null;

  const saveError = <SaveError error={lookup.saveError} />;
  // Checked before inline, so the sheet takes the place of the pane as well as of the card.
  if (full)
    return (
      <FullMeaningSheet word={word} lookup={lookup} onClose={() => setFull(false)}>
        <DictionarySection word={word} lookup={lookup} contextFirst />
        {saveError}
      </FullMeaningSheet>
    );

  const header = <LookupHeader word={word} lookup={lookup} closeLabel="关闭查词" onClose={close} />;
  // The button in the first branch is the one place that sets full to true, which is why the sheet
  // can pass contextFirst as a fixed value.
  const content = contextFirst ? (
    <>
      {lookup.read.data ? (
        <ContextMeaning lookup={lookup} />
      ) : (
        <ReadLookupNotice read={lookup.read} label="上下文释义" />
      )}
      <Pill label="查看完整释义" onPress={() => setFull(true)} />
    </>
  ) : (
    <>
      <DictionarySection word={word} lookup={lookup} contextFirst={false} />
      {hasContextNews(lookup) && <ContextMeaning lookup={lookup} />}
    </>
  );
  // The selection itself serves as the tap, since it carries the coordinates.
  return inline ? (
    <SidePane label={word} header={header} onClose={close}>
      {content}
      {saveError}
    </SidePane>
  ) : (
    <FloatingCard word={word} tap={selection} header={header} onClose={close}>
      {content}
      {saveError}
    </FloatingCard>
  );
}
