import { queryOptions, useQuery, useQueryClient } from "@tanstack/react-query";
import { holdsChange } from "@/model/changed-fields";
import { asRecord, asString } from "@/model/record-fields";
import { mobileQueryKeys, mobileStaleTime } from "@/server/cache/query-keys";
import { useSingleMutation } from "@/server/cache/use-single-mutation";
import type { UploadedImage } from "@/server/storage/image-upload";
import { answeredOrDone } from "@/server/transport/outcomes";
import { trpcClient } from "@/server/transport/procedure-client";
import { accountLoginLabel } from "./login-label";

export type MobileMineData = ReturnType<typeof mapMineData>;

function mapMineData(reply: unknown) {
  const { isAnonymous, email, phoneNumber, image, name } = asRecord(reply);
  return {
    isAnonymous: isAnonymous === true,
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

/** An avatar that is not saved yet; null once it is removed. */
export type NewAvatar = UploadedImage | null;

/** What changed. */
type ProfileUpdate = { name?: string; avatar?: NewAvatar };

export function useUpdateProfileMutation() {
  const queryClient = useQueryClient();
  return useSingleMutation({
    async mutationFn({ name: newName, avatar }: ProfileUpdate): Promise<unknown> {
      // The server wants a name with every avatar: the newest, which another device may have given.
      const name = newName ?? (await readMine()).name;
      const image = avatar === undefined ? undefined : null;
      return answeredOrDone(
        trpcClient.user.updateProfile.mutate({ name, image, imageObjectKey: avatar?.objectKey }),
        readMine,
        (saved) => holdsChange(saved, { name, image: avatar ? avatar.publicUrl : image }),
      );
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: mineQuery.queryKey }),
  });
}
