import { useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { useUserId } from "@/server/session/use-user-id";
import { FailureLine } from "@/ui/failure-line";
import { Header } from "@/ui/header";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import type { CollectionSummary } from "./collection-records";
import { CollectionContent } from "./components/collection-content";
import { CollectionEditor } from "./components/collection-editor";
import { useCollectionView } from "./use-collection-view";

/** One collection and what it holds. */
export function CollectionDetailScreen() {
  const { id } = useLocalSearchParams();
  const userId = useUserId();
  const routeId = typeof id === "string" ? id : "";
  return <CollectionDetailBody key={`${userId} ${routeId}`} userId={userId} routeId={routeId} />;
}

type CollectionDetailBodyProps = { userId: string | undefined; routeId: string };

function CollectionDetailBody({ userId, routeId }: CollectionDetailBodyProps) {
  const kit = useMobileStyles();
  const goBack = useBack("/collections");
  const view = useCollectionView(routeId, userId);
  const { collection, metadata, itemCount } = view;
  const [edited, setEdited] = useState<CollectionSummary>();
  const stopEditing = () => setEdited(undefined);
  return (
    <Page maxWidth={adaptiveLayout.widePageWidth}>
      <Header title={collection?.title ?? "合集"} localize={collection?.untitled} onBack={goBack} />
      {collection ? (
        <CollectionContent view={view} collection={collection} onEdit={() => setEdited(collection)} />
      ) : metadata.isLoading ? (
        <LoadingSkeleton label="正在加载合集" layout="card" />
      ) : metadata.isError ? (
        <FailureLine error={metadata.error} onRetry={() => void metadata.refetch()} />
      ) : (
        <Text style={kit.subtitle}>合集不存在或无权访问</Text>
      )}
      {edited && (
        <CollectionEditor
          // What is typed stays when another device has deleted the collection.
          collection={collection ?? edited}
          itemCount={collection ? itemCount : edited.itemCount}
          onClose={stopEditing}
          onSaved={stopEditing}
        />
      )}
    </Page>
  );
}
