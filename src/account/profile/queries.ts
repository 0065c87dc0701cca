import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { holdsChange } from "@/model/changed-fields";
import { asRecord, asString } from "@/model/record-fields";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import { answeredOrDone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { accountLoginLabel } from "./login-label";

export type MobileMineData = ReturnType<typeof mapMineData>;

function mapMineData(reply: unknown) {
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

type ProfileUpdate = {
  /** Without one the account keeps its own. */
  name?: string;
  /** Null removes the avatar, or makes way for the uploaded one. */
  image?: string | null;
  imageObjectKey?: string;
};

export function useUpdateProfileMutation() {
  const queryClient = useQueryClient();
  return useSingleMutation({
    async mutationFn({ name: newName, image, imageObjectKey }: ProfileUpdate): Promise<unknown> {
      // The server wants a name with every avatar: the newest, which another device may have given.
      const name = newName ?? (await readMine()).name;
      return answeredOrDone(
        trpcClient.user.updateProfile.mutate({ name, image, imageObjectKey }),
        readMine,
        (saved) =>
          // An uploaded picture has its key in its address.
          imageObjectKey
            ? saved.name === name && saved.image?.includes(imageObjectKey) === true
            : holdsChange(saved, { name, image }),
      );
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: mineQuery.queryKey }),
  });
}
