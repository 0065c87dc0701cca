import { useRef, useState } from "react";
import type { ScrollView } from "react-native";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { SegmentedControl } from "@/ui/segmented-control";
import { useBack } from "@/ui/use-back";
import { DictionaryBrowserView } from "./components/dictionary-browser-view";
import { DictionarySearchView } from "./components/dictionary-search-view";
import { useDictionaryBrowser } from "./use-dictionary-browser";
import { useDictionarySearch } from "./use-dictionary-search";

const modes = [
  { value: "browse", label: "浏览" },
  { value: "lookup", label: "查词" },
] as const;

/** The English dictionary by itself: its index, and any word on request. */
export function DictionaryScreen() {
  const [mode, setMode] = useState<(typeof modes)[number]["value"]>("browse");
  // Both keep what was typed and chosen while the other one shows.
  const browser = useDictionaryBrowser(mode === "browse");
  const search = useDictionarySearch(mode === "lookup");
  const page = useRef<ScrollView>(null);
  const changeMode = (next: typeof mode) => {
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
          <SegmentedControl label="英语词典" options={modes} value={mode} onChange={changeMode} />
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
