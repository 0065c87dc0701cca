/*
 * Chooses the icon that stands for an item, by its kind or, for books, by its category.
 */
import type { LucideIcon } from "lucide-react-native";
import BookOpen from "lucide-react-native/icons/book-open";
import FileHeadphone from "lucide-react-native/icons/file-headphone";
import FileText from "lucide-react-native/icons/file-text";
import Video from "lucide-react-native/icons/video";
import type { ContentKind, MobileContentItem } from "@/model/content-item";

export const contentKindIcons: Record<ContentKind, LucideIcon> = {
  audio: FileHeadphone,
  reading: FileText,
  video: Video,
};

/**
 * The category goes first: an audio item in the "book" category gets BookOpen, not FileHeadphone.
 */
export const contentIcon = ({ kind, category }: Pick<MobileContentItem, "kind" | "category">) =>
  category === "book" ? BookOpen : contentKindIcons[kind];
