/*
 * Keeps the edited name and avatar apart from the stored account until the learner saves. Picking
 * an image uploads it straight away, but only its address and key are kept here; the save sends
 * them with the name. Picking and saving share one runner, whose state makes the form busy. A
 * successful save lifts the leave guard and then leads to onSaved.
 */
import { useState } from "react";
import { deletePickedCopy } from "@/platform/picked-copies";
import { type UploadedImage, uploadMobileProfileAvatar } from "@/server/storage/image-upload";
import { failureText } from "@/server/transport/failure-text";
import { type MobileImageSource, pickMobileImage } from "@/ui/photo-picking";
import { useChanges } from "@/ui/use-changes";
import { unsavedChanges, useLeaveGuard } from "@/ui/use-leave-guard";
import { useLeaveWhenDone } from "@/ui/use-leave-when-done";
import { useOneAtATime } from "@/ui/use-one-at-a-time";
import { type MobileMineData, useUpdateProfileMutation } from "./queries";

/** Name and avatar as the learner edits them. A picture is uploaded at once, but takes effect with the save. */
export function useProfileForm(mine: MobileMineData, onSaved: () => void) {
  // An account without a name arrives with the app's own word for it. Starting from an empty field
  // keeps that word from being saved as if the learner had typed it.
  const stored = mine.unnamed ? "" : mine.name.trim();
  const { form, change } = useChanges({ name: stored });
  /** Not saved yet; null once it is removed. */
  const [avatar, setAvatar] = useState<UploadedImage | null>();
  const [status, setStatus] = useState<string>();
  // The account may not have been read anew when the screen closes.
  const [saved, setSaved] = useState(false);
  const { mutateAsync: update } = useUpdateProfileMutation();
  const { running, run } = useOneAtATime<"picking" | "saving">();

  const { name } = form;
  // Undefined means untouched and shows the stored image, null means removed, and an upload shows
  // its own address.
  const picture = avatar === undefined ? mine.image : (avatar?.publicUrl ?? null);
  const busy = running !== undefined;
  // Names are compared trimmed, so "Ada " against a stored "Ada" is no change. Removing an avatar
  // that was never there isn't one either.
  const changed = name.trim() !== stored || picture !== mine.image;
  // Picking counts as unsaved work, since leaving would lose an upload that is still under way.
  // The saved flag has to lift the guard, because the account may still hold the old values and
  // changed would stay true.
  useLeaveGuard((changed || running === "picking") && !saved, unsavedChanges);
  useLeaveWhenDone(saved, onSaved);

  const chooseAvatar = (source: MobileImageSource) =>
    run("picking", async (isMounted) => {
      setStatus(undefined);
      try {
        const picked = await pickMobileImage(source, isMounted);
        if (!picked) return;
        setStatus("正在上传头像...");
        // The picked copy is deleted whether the upload succeeds or fails; finally passes a
        // failure on to the catch below.
        const uploaded = await uploadMobileProfileAvatar(picked).finally(() => deletePickedCopy(picked.uri));
        if (!isMounted()) return;
        setAvatar(uploaded);
        setStatus("头像已上传，保存后生效。");
      } catch (error) {
        if (isMounted()) setStatus(failureText(error, "头像上传失败。"));
      }
    });

  return {
    name,
    picture,
    busy,
    uploading: running === "picking",
    saving: running === "saving",
    status,
    canSave: !busy && name.trim() !== "" && changed,
    // An account without a name needs one before it can have a picture.
    isNameMissing: name.trim() === "" && (name !== stored || avatar !== undefined),
    setName: (typed: string) => change({ name: typed }),
    chooseAvatar,
    removeAvatar() {
      setAvatar(null);
      setStatus(undefined);
    },
    save() {
      if (!changed || !name.trim()) return;
      // Undefined leaves a field out of the change. With a new picture and the name untouched this
      // gives image null and the new object key, and the mutation looks up the current name
      // itself.
      const changes = {
        name: name.trim() === stored ? undefined : name.trim(),
        image: avatar === undefined ? undefined : null,
        imageObjectKey: avatar?.objectKey,
      };
      // Both outcomes are handled here: a failure leaves the edits in place, so the learner can
      // save again.
      void run("saving", () => {
        setStatus(undefined);
        return update(changes).then(
          () => setSaved(true),
          () => setStatus("保存失败，请稍后重试。"),
        );
      });
    },
  };
}

export type ProfileFormState = ReturnType<typeof useProfileForm>;
