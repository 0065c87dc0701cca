import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { createContext, type PropsWithChildren, use } from "react";
import { readSetting, writeSetting } from "@/platform/settings-store";
import { mobileQueryKeys } from "@/server/cache/query-keys";
import { authClient } from "@/server/session/auth-client";
import { DataState } from "@/ui/data-state";
import { LoadingConversation } from "../loading-conversation";
import { defaultZavModelId, findZavModel } from "../records/models";

type ZavModelPreference = { modelId: string; save: (id: string) => Promise<void> };

const settingKey = (userId: string) => `brimvex.zav.model.${userId}`;

const preferenceQuery = (userId: string) =>
  queryOptions({
    queryKey: mobileQueryKeys.zav("model-preference", userId),
    queryFn: async () => findZavModel((await readSetting(settingKey(userId))) ?? "")?.id ?? defaultZavModelId,
    // Only `save` changes it.
    staleTime: "static",
    retry: false,
  });

const PreferenceContext = createContext<ZavModelPreference | null>(null);

/** The model that the learner likes to ask, and a way to choose another one. */
export function useZavModelPreference(): ZavModelPreference {
  const preference = use(PreferenceContext);
  if (!preference) throw new Error("Zav model preference is unavailable.");
  return preference;
}

/** Shows conversations once the signed-in learner's model is known, so that no question goes to another one. */
export function ZavModelPreferenceProvider({ children }: PropsWithChildren) {
  const { data: session, isPending } = authClient.useSession();
  const userId = session?.user.id;
  if (isPending && !userId) return <LoadingConversation />;
  if (!userId) return null;
  return (
    <AccountModelPreference key={userId} userId={userId}>
      {children}
    </AccountModelPreference>
  );
}

export function AccountModelPreference({ userId, children }: PropsWithChildren<{ userId: string }>) {
  const cache = useQueryClient();
  const { data: modelId, isFetching, refetch } = useQuery(preferenceQuery(userId));
  if (!modelId)
    return isFetching ? (
      <LoadingConversation />
    ) : (
      <DataState title="模型设置加载失败" onRetry={() => void refetch()} />
    );
  async function save(id: string) {
    await writeSetting(settingKey(userId), id);
    cache.setQueryData(preferenceQuery(userId).queryKey, id);
  }
  return <PreferenceContext value={{ modelId, save }}>{children}</PreferenceContext>;
}
