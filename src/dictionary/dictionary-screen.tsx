/*
 * Shows one page with two modes, browsing and looking up, under a shared header and switch. The
 * hooks of both modes live here rather than in the views, because only the view of the current
 * mode is mounted; each hook is told whether its mode is showing. A word picked while browsing is
 * handed to the search, and the page then changes to lookup.
 */
import { useRef, useState } from "react";
import type { ScrollView } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { SegmentedControl } from "@/ui/segmented-control";
import { useBack } from "@/ui/use-back";
import { DictionaryBrowserView } from "./components/dictionary-browser-view";
import { DictionarySearchView } from "./components/dictionary-search-view";
import { useDictionaryBrowser } from "./use-dictionary-browser";
import { useDictionarySearch } from "./use-dictionary-search";

type Mode = "browse" | "lookup";

/** The English dictionary by itself: its index, and any word on request. */
export function DictionaryScreen() {
  const copy = useZavCopy();
  const [mode, setMode] = useState<Mode>("browse");
  // Both keep what was typed and chosen while the other one shows.
  const browser = useDictionaryBrowser(mode === "browse");
  const search = useDictionarySearch(mode === "lookup");
  const page = useRef<ScrollView>(null);
  // Both views scroll in the same page, so without the jump to the top the new one would appear at
  // the old one's offset.
  const changeMode = (next: Mode) => {
    setMode(next);
    page.current?.scrollTo({ y: 0, animated: false });
  };
  const lookUp = (word: string) => {
    search.show(word);
    changeMode("lookup");
  };
  return (
    <Page
      ref={page}
      keyboardShouldPersistTaps="handled"
      above={
        <>
          <Header title="英语词典" onBack={useBack("/(tabs)/mine")} />
          <SegmentedControl
            label="英语词典"
            options={[
              { value: "browse", label: "浏览" },
              { value: "lookup", label: copy("查词", "Lookup") },
            ]}
            value={mode}
            onChange={changeMode}
          />
        </>
      }
    >
      {mode === "browse" ? (
        <DictionaryBrowserView browser={browser} onLookUp={lookUp} />
      ) : (
        <DictionarySearchView search={search} />
      )}
    </Page>
  );
}
