import Headphones from "lucide-react-native/icons/headphones";
import ListIcon from "lucide-react-native/icons/list";
import Search from "lucide-react-native/icons/search";
import Type from "lucide-react-native/icons/type";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { IconButton } from "@/ui/icon-button";
import type { OriginalSheet } from "./original-sheets";

type OriginalActionsProps = {
  /** The search reads the book that is open. */
  canSearch: boolean;
  onListen: () => void;
  show: (sheet: OriginalSheet) => void;
};

/** What stands beside the title of a book. */
export function OriginalActions({ canSearch, onListen, show }: OriginalActionsProps) {
  const copy = useZavCopy();
  return (
    <>
      <IconButton variant="player" Icon={Headphones} label="听书" onPress={onListen} />
      <IconButton variant="player" Icon={ListIcon} label="目录" onPress={() => show("contents")} />
      <IconButton
        variant="player"
        Icon={Search}
        label="搜索与书签"
        disabled={!canSearch}
        onPress={() => show("tools")}
      />
      <IconButton
        variant="player"
        Icon={Type}
        label={copy("阅读设置", "Reader settings")}
        onPress={() => show("settings")}
      />
    </>
  );
}
