import { type ReactNode, useState } from "react";
import type { MaterialKind } from "@/model/material-kind";
import { useUserId } from "@/server/session/use-user-id";
import { Pill } from "@/ui/pill";
import { CollectionChooser } from "./components/collection-chooser";

const kindsByType: Record<string, MaterialKind> = {
  audio: "episode",
  video: "episode",
  book: "document",
  document: "document",
  reading: "document",
};

type AddToCollectionButtonProps = {
  materialId: string;
  /** "audio", "video", "book", "document" or "reading"; anything else can't stand in a collection. */
  type: string;
  onOpenChange?: (open: boolean) => void;
  /** Draws the way in; without it that is a pill. */
  renderTrigger?: (open: () => void) => ReactNode;
};

/** Leads to the choice of the collections that hold an item of material. */
export function AddToCollectionButton({
  materialId,
  type,
  onOpenChange,
  renderTrigger,
}: AddToCollectionButtonProps) {
  const userId = useUserId();
  const [isOpen, setIsOpen] = useState(false);
  const kind = Object.hasOwn(kindsByType, type) ? kindsByType[type] : undefined;
  if (!kind) return null;
  const show = (open: boolean) => {
    setIsOpen(open);
    onOpenChange?.(open);
  };
  const open = () => show(true);
  return (
    <>
      {renderTrigger ? renderTrigger(open) : <Pill label="加入合集" onPress={open} />}
      {isOpen && (
        <CollectionChooser
          key={`${userId} ${type} ${materialId}`}
          userId={userId}
          material={{ kind, id: materialId }}
          onClose={() => show(false)}
        />
      )}
    </>
  );
}
