import { useState } from "react";
import { failureText } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { LoadingSkeleton } from "@/ui/skeleton";
import { type EbookEdition, useEbookAudioListing } from "../queries";
import { EbookNarrations } from "./ebook-narrations";

type EbookAudioProps = {
  edition: EbookEdition;
  /** The one offered for narration. */
  chapter: number;
  title: string;
};

/** What can be heard of one version of a book. */
export function EbookAudio({ edition, chapter, title }: EbookAudioProps) {
  const { data: listing, isError, error, refetch } = useEbookAudioListing(edition);
  const [, redraw] = useState(listing);
  if (!listing) {
    if (!isError) return <LoadingSkeleton layout="list" label="正在加载音频…" />;
    return <DataState title="无法加载音频" detail={failureText(error)} onRetry={() => void refetch()} />;
  }
  if (listing.contentChecksum !== edition.checksum)
    return <DataState title="书籍版本已变化" detail="重新打开书籍后再听书。" />;
  return (
    <EbookNarrations
      edition={edition}
      chapter={chapter}
      title={title}
      listing={listing}
      onRefresh={async () => {
        const { data } = await refetch();
        // The cache tells its news by a timer, and Android runs none behind a locked screen.
        redraw(data);
        return data?.contentChecksum === edition.checksum ? data : undefined;
      }}
    />
  );
}
