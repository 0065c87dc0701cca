/*
 * Shows the invitation card and the history of the signed-in user, with a skeleton until the user
 * id is known. The page number lives in the details component and is part of the query, so turning
 * a page in the history starts another read.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { useUserId } from "@/server/session/use-user-id";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { Pager } from "@/ui/pager";
import { LoadingSkeleton } from "@/ui/skeleton";
import { useBack } from "@/ui/use-back";
import { InvitationCard } from "./invitation-card";
import { InvitationHistory } from "./invitation-history";
import { referralsQuery } from "./queries";

/** The learner's invitation link, and who came by it. */
export function ReferralsScreen() {
  const userId = useUserId();
  return (
    <Page>
      <Header title="邀请好友" onBack={useBack("/(tabs)/mine")} />
      {userId ? (
        <ReferralDetails key={userId} userId={userId} />
      ) : (
        <LoadingSkeleton label="正在读取邀请记录…" layout="list" />
      )}
    </Page>
  );
}

/**
 * The parent keys this by user id, so another account starts again at page 1.
 */
function ReferralDetails({ userId }: { userId: string }) {
  const [page, setPage] = useState(1);
  const { data, isError, isFetching, refetch } = useQuery(referralsQuery(userId, page));
  // Data is checked before the error, so a failed refresh leaves a loaded page on screen. If a
  // page never loaded, the pager stays beside the retry, without a known last page, as a way to
  // another page.
  if (!data)
    return isError ? (
      <>
        <DataState title="无法读取邀请记录" onRetry={() => void refetch()} />
        <Pager page={page} last={undefined} onChange={setPage} />
      </>
    ) : (
      <LoadingSkeleton label="正在读取邀请记录…" layout="list" />
    );
  return (
    <>
      <InvitationCard userId={userId} enabled={data.enabled} code={data.code ?? undefined} />
      <InvitationHistory {...data} page={page} busy={isFetching} onPage={setPage} />
    </>
  );
}
