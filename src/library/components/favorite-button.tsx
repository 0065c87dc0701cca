/*
 * A bookmark, filled once the item is a favourite; the label names what the next press does, not
 * the present state.
 */
import Bookmark from "lucide-react-native/icons/bookmark";
import { IconButton } from "@/ui/icon-button";

type FavoriteButtonProps = { isFavorited: boolean; disabled: boolean; onPress: () => void };

export const FavoriteButton = ({ isFavorited, ...rest }: FavoriteButtonProps) => (
  <IconButton
    variant="card"
    Icon={Bookmark}
    label={isFavorited ? "取消收藏" : "收藏"}
    filled={isFavorited}
    {...rest}
  />
);
