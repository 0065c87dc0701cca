import { memo } from "react";
import type { ManagedContentItem } from "@/server/data/content-records";
import { CardColumns } from "@/ui/card-columns";
import { OwnContentCard } from "./own-content-card";

type OwnContentListProps = {
  items: readonly ManagedContentItem[];
  editedId: string | undefined;
  disabled: boolean;
  /** The item whose last deletion failed, and why, as Chinese copy. */
  failedId: string | undefined;
  failure: string | undefined;
  onEdit: (item: ManagedContentItem) => void;
  onPlace: (item: ManagedContentItem) => void;
  onDelete: (item: ManagedContentItem) => void;
};

/** Knows nothing of what is typed into the form that it holds: each letter would draw hundreds of cards anew. */
export const OwnContentList = memo(
  ({ items, editedId, failedId, failure, ...shared }: OwnContentListProps) => (
    <CardColumns minWidth={400}>
      {items.map((item) => (
        <OwnContentCard
          key={`${item.kind} ${item.id}`}
          item={item}
          editing={item.id === editedId}
          deletionFailure={item.id === failedId ? failure : undefined}
          {...shared}
        />
      ))}
    </CardColumns>
  ),
);
