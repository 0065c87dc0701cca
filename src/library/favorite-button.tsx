import Bookmark from "lucide-react-native/icons/bookmark";
import { IconButton, type IconButtonProps } from "@/ui/icon-button";

type FavoriteButtonProps = Omit<IconButtonProps, "Icon" | "label" | "filled"> & {
  isFavorited: boolean;
  label?: string;
};

export const FavoriteButton = ({ isFavorited, ...rest }: FavoriteButtonProps) => (
  <IconButton
    variant="card"
    Icon={Bookmark}
    label={isFavorited ? "取消收藏" : "收藏"}
    filled={isFavorited}
    {...rest}
  />
);
