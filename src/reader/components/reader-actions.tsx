import Bookmark from "lucide-react-native/icons/bookmark";
import FolderPlus from "lucide-react-native/icons/folder-plus";
import Type from "lucide-react-native/icons/type";
import { AddToCollectionButton } from "@/library/collections/add-to-collection-button";
import { IconButton } from "@/ui/icon-button";
import type { MobileReaderData } from "../records/reader-data";
import type { ReaderFavorite } from "./reader-dock";

type ReaderActionsProps = { data: MobileReaderData; favorite: ReaderFavorite; onSettings: () => void };

/** What stands beside the title of a text. */
export const ReaderActions = ({ data, favorite, onSettings }: ReaderActionsProps) => (
  <>
    <IconButton variant="player" Icon={Type} label="阅读设置" onPress={onSettings} />
    {!data.isBook && (
      <AddToCollectionButton
        materialId={data.documentId}
        type={data.collectionType}
        renderTrigger={(open) => (
          <IconButton variant="player" Icon={FolderPlus} label="加入合集" onPress={open} />
        )}
      />
    )}
    {favorite && (
      <IconButton
        variant="player"
        Icon={Bookmark}
        label={favorite.isFavorited ? "取消收藏" : "收藏"}
        filled={favorite.isFavorited}
        disabled={favorite.disabled}
        onPress={favorite.toggle}
      />
    )}
  </>
);
