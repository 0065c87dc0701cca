import { queryOptions, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { asRecord, asString } from "@/model/record-fields";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { trpcClient } from "@/server/transport/procedure-client";
import { accountLoginLabel } from "./login-label";

export type MobileMineData = ReturnType<typeof mapMineData>;

export function mapMineData(reply: unknown) {
  const { isAnonymous, email, phoneNumber, image, name } = asRecord(reply);
  return {
    isAnonymous: isAnonymous === true,
    email: asString(email) ?? "",
    loginLabel: accountLoginLabel({ email: asString(email), phoneNumber: asString(phoneNumber) }),
    /** The avatar's address. */
    image: asString(image) ?? null,
    name: asString(name) ?? "未命名用户",
    /** The name then is the app's own word. */
    unnamed: asString(name) === undefined,
  };
}

const readMine = async () => mapMineData(await trpcClient.user.me.query());

const mineQuery = queryOptions({
  queryKey: mobileQueryKeys.mine,
  queryFn: readMine,
  staleTime: mobileStaleTime,
});

export const useMobileMineQuery = () => useQuery(mineQuery);

/** What changed. `image` null removes the avatar; `imageObjectKey` names a newly uploaded one. */
export type ProfileUpdate = { name?: string; image?: string | null; imageObjectKey?: string };

export function useUpdateProfileMutation() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async ({ name, ...avatar }: ProfileUpdate): Promise<unknown> =>
      // The server wants a name with every avatar: the newest, which another device may have given.
      trpcClient.user.updateProfile.mutate({ name: name ?? (await readMine()).name, ...avatar }),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: mineQuery.queryKey }),
  });
}
