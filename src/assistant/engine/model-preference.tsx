/*
 * Keeps the chosen model for each account and hands it to the conversations below through a
 * context. The provider waits for a signed-in user, then reads that user's stored choice, and
 * draws its children only when there is a model id. The hook can therefore promise an id to
 * whoever calls it under the provider.
 */
import { createContext, type PropsWithChildren, use } from "react";
import { storedValue } from "@/platform/stored-value";
import { useStore } from "@/platform/use-store";
import { authClient } from "@/server/session/auth-client";
import { DataState } from "@/ui/data-state";
import { LoadingConversation } from "../loading-conversation";
import { defaultZavModelId, findZavModel } from "../records/models";

type ZavModelPreference = { modelId: string; save: (id: string) => Promise<void> };

const preferredModel = (userId: string) =>
  storedValue({
    key: `brimvex.zav.model.${userId}`,
    name: "assistant model",
    parse: (text) => findZavModel(text)?.id,
    fallback: defaultZavModelId,
  });

/**
 * Null stands for no provider above, which the hook turns into an error.
 */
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
  // A session that is checked again while its user is still known does not come here, so open
  // conversations stay mounted.
  if (isPending && !userId) return <LoadingConversation />;
  if (!userId) return null;
  return (
    <AccountModelPreference key={userId} userId={userId}>
      {children}
    </AccountModelPreference>
  );
}

export function AccountModelPreference({ userId, children }: PropsWithChildren<{ userId: string }>) {
  const preferred = preferredModel(userId);
  // Without an id there are two cases: still reading, which shows the loading screen, and a read
  // that has ended without one, which offers another try.
  const { value: modelId, isReading } = useStore(preferred);
  if (!modelId)
    return isReading ? (
      <LoadingConversation />
    ) : (
      <DataState title="模型设置加载失败" onRetry={() => void preferred.read()} />
    );
  return <PreferenceContext value={{ modelId, save: preferred.save }}>{children}</PreferenceContext>;
}
