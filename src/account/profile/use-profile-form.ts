import { useEffect, useRef, useState } from "react";
import { ZodError } from "zod";
import { type UploadedImage, uploadMobileProfileAvatar } from "@/server/storage/image-upload";
import { failureText } from "@/server/transport/failure-text";
import { type MobileImageSource, pickMobileImage } from "@/ui/photo-picking";
import { type MobileMineData, useUpdateProfileMutation } from "./queries";

/** An avatar that is not saved yet; null once it is removed. */
type NewAvatar = UploadedImage | null;

/** Name and avatar as the learner edits them. A picture is uploaded at once, but takes effect with the save. */
export function useProfileForm(mine: MobileMineData, onSaved: () => void) {
  const stored = mine.unnamed ? "" : mine.name;
  const [draft, setDraft] = useState<string>();
  const [avatar, setAvatar] = useState<NewAvatar>();
  const [uploading, setUploading] = useState(false);
  const [status, setStatus] = useState<string>();
  const update = useUpdateProfileMutation();
  const mounted = useRef(false);
  const working = useRef(false);
  useEffect(() => {
    mounted.current = true;
    return () => {
      mounted.current = false;
    };
  }, []);

  const name = draft ?? stored;
  const picture = avatar === undefined ? mine.image : (avatar?.publicUrl ?? null);
  const busy = uploading || update.isPending;
  const changed = name.trim() !== stored || picture !== mine.image;

  async function chooseAvatar(source: MobileImageSource) {
    if (busy || working.current) return;
    working.current = true;
    setUploading(true);
    setStatus(undefined);
    try {
      const picked = await pickMobileImage(source, () => mounted.current);
      if (picked) {
        setStatus("正在上传头像...");
        const uploaded = await uploadMobileProfileAvatar(picked);
        if (mounted.current) {
          setAvatar(uploaded);
          setStatus("头像已上传，保存后生效。");
        }
      }
    } catch (error) {
      if (mounted.current) setStatus(error instanceof ZodError ? "头像上传失败。" : failureText(error));
    }
    working.current = false;
    if (mounted.current) setUploading(false);
  }

  return {
    name,
    picture,
    busy,
    uploading,
    saving: update.isPending,
    status,
    canSave: !busy && name.trim() !== "" && changed,
    // An account without a name needs one before it can have a picture.
    isNameMissing: name.trim() === "" && (draft !== undefined || avatar !== undefined),
    setName: setDraft,
    chooseAvatar,
    removeAvatar() {
      setAvatar(null);
      setStatus(undefined);
    },
    save() {
      if (!changed || busy || !name.trim()) return;
      setStatus(undefined);
      update.mutate(
        {
          name: name.trim(),
          ...(avatar !== undefined && { image: null }),
          ...(avatar && { imageObjectKey: avatar.objectKey }),
        },
        { onSuccess: onSaved, onError: () => setStatus("保存失败，请稍后重试。") },
      );
    },
  };
}

export type ProfileFormState = ReturnType<typeof useProfileForm>;
