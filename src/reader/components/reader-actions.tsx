/*
 * Draws the settings button for every text, and two more that depend on what it is given. A book
 * gets no collection button, and a missing `favorite` leaves out the favourite button. Each press
 * goes to a callback from outside, so nothing is kept here.
 */
import FolderPlus from "lucide-react-native/icons/folder-plus";
import Type from "lucide-react-native/icons/type";
import { AddToCollectionButton } from "@/library/collections/add-to-collection-button";
import { FavoriteButton } from "@/library/favorite-button";
import type { Favorite } from "@/library/use-favorite-toggle";
import { IconButton } from "@/ui/icon-button";
import type { MobileReaderData } from "../records/reader-data";

/**
 * `favorite` brings state and action together; while `isSaving` is true its button is disabled, so
 * a second toggle can't start meanwhile.
 */
type ReaderActionsProps = { data: MobileReaderData; favorite: Favorite | undefined; onSettings: () => void };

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
      <FavoriteButton
        variant="player"
        isFavorited={favorite.isFavorited}
        disabled={favorite.isSaving}
        onPress={favorite.toggle}
      />
    )}
  </>
);
