import { useEffect, useState } from "react";
import { getMobileImageValidationError, type MobileImageAsset } from "@/model/image-check";
import { deletePickedCopy } from "@/platform/picked-copies";
import { uploadMobileProfileAvatar } from "@/server/storage/image-upload";
import { type MobileImageSource, pickMobileImage } from "@/ui/photo-picking";

type CoverChoiceOptions = {
  /** The address of the stored cover. */
  initial: string | null;
  /** Runs the choice of a picture unless the form is busy: see `useOneAtATime`. */
  run: (name: "picking", work: (isMounted: () => boolean) => Promise<unknown>) => Promise<void>;
  /** Told what is wrong with a picture, as Chinese copy, and null once another cover is chosen. */
  onMessage: (message: string | null) => void;
};

/** The cover of a record that is edited: an address, or a picture that is uploaded only when the record is saved. */
export function useCoverChoice({ initial, run, onMessage }: CoverChoiceOptions) {
  const [stored, setStored] = useState(initial);
  const [address, setAddress] = useState(initial);
  const [picture, setPicture] = useState<MobileImageAsset | null>(null);
  // Not with its upload: a save that fails may be tried again, and lists show it until they have been read anew.
  useEffect(() => (picture ? () => deletePickedCopy(picture.uri) : undefined), [picture]);

  const choose = (source: MobileImageSource) =>
    run("picking", (isMounted) =>
      pickMobileImage(source, isMounted)
        .then((image) => {
          if (!image) return;
          const problem = getMobileImageValidationError(image);
          onMessage(problem);
          // What was chosen before stands until something better comes.
          if (problem) deletePickedCopy(image.uri);
          else setPicture(image);
        })
        .catch(() => {
          if (isMounted()) onMessage("图片选择失败。");
        }),
    );

  /** Null lets the record fall back to its default cover. */
  const change = (next: string | null) => {
    onMessage(null);
    setPicture(null);
    setAddress(next);
  };

  return {
    /** What the form shows. */
    shown: picture?.uri ?? address,
    address,
    picture,
    changed: picture !== null || address !== stored,
    choose,
    change,
    dropPicture: () => setPicture(null),
    /** Begins with the cover of another record. */
    start: (cover: string | null) => {
      setStored(cover);
      change(cover);
    },
    /** The fields to save the record with; none when the cover was left alone. */
    upload: async (): Promise<{ cover?: string | null; coverObjectKey?: string }> => {
      if (!picture) return address === stored ? {} : { cover: address?.trim() || null };
      const { objectKey } = await uploadMobileProfileAvatar(picture);
      return { cover: null, coverObjectKey: objectKey };
    },
  };
}

export type CoverChoice = ReturnType<typeof useCoverChoice>;
