import type { ImagePickerAsset } from "expo-image-picker";
import type { MobileImageAsset } from "@/model/image-check";
import { deletePickedCopy } from "@/platform/picked-copies";

/** Opens the photo library. Gives nothing when the learner cancels, or when the screen that asked has gone meanwhile. */
async function choosePhotos(isMounted: () => boolean, limit: number): Promise<ImagePickerAsset[]> {
  const picker = await import("expo-image-picker");
  if (!isMounted()) return [];
  const { assets } = await picker.launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    orderedSelection: true,
    allowsEditing: false,
    quality: 1,
    preferredAssetRepresentationMode: picker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
  });
  if (isMounted()) return assets ?? [];
  for (const { uri } of assets ?? []) deletePickedCopy(uri);
  return [];
}

async function readPhoto(asset: ImagePickerAsset) {
  const { openLocalFile } = await import("@/platform/files");
  try {
    const file = await openLocalFile(asset.uri);
    file.close();
    return describePhoto(asset, file);
  } catch (error) {
    deletePickedCopy(asset.uri);
    throw error;
  }
}

/** Lets the learner choose one picture from the photo library. */
export async function pickMobilePhoto(isMounted: () => boolean): Promise<MobileImageAsset | null> {
  const [asset] = await choosePhotos(isMounted, 1);
  return asset ? readPhoto(asset) : null;
}

/** Lets the learner choose several, in the order of their choice. One that cannot be read is told and left out. */
export async function pickMobilePhotos(
  limit: number,
  isMounted: () => boolean,
  onUnreadable: (error: unknown) => void,
): Promise<MobileImageAsset[]> {
  const photos: MobileImageAsset[] = [];
  for (const asset of await choosePhotos(isMounted, limit))
    await readPhoto(asset).then((photo) => photos.push(photo), onUnreadable);
  return photos;
}

type Picked = Pick<ImagePickerAsset, "uri" | "fileName" | "mimeType"> & {
  file?: { name: string; type: string };
};

/** The file itself is the best witness; the picker fills in what the device does not tell. */
export function describePhoto(asset: Picked, file: { size: number; type: string }): MobileImageAsset {
  // Android's picker copies such a picture as it is, and names the copy a JPEG.
  const isHeic = /^image\/hei[cf]$/.test(asset.mimeType ?? "");
  return {
    uri: asset.uri,
    name: asset.fileName || asset.file?.name || asset.uri.split("/").pop() || "image",
    size: file.size,
    mimeType: isHeic ? asset.mimeType : file.type || asset.file?.type || asset.mimeType,
  };
}

/** Lets the learner choose one picture with the system's file picker. */
async function pickMobileImageFile(): Promise<MobileImageAsset | null> {
  const { getDocumentAsync } = await import("expo-document-picker");
  const { assets } = await getDocumentAsync({
    type: ["image/jpeg", "image/png", "image/gif", "image/webp"],
    copyToCacheDirectory: true,
  });
  return assets?.[0] ?? null;
}

export type MobileImageSource = "photos" | "files";

/**
 * One picture from either source, not yet checked. Nothing when the learner cancels or has left the screen. The caller
 * forgets it in the end: see `deletePickedCopy`.
 */
export async function pickMobileImage(source: MobileImageSource, isMounted: () => boolean) {
  const image = await (source === "photos" ? pickMobilePhoto(isMounted) : pickMobileImageFile());
  if (isMounted()) return image;
  if (image) deletePickedCopy(image.uri);
  return null;
}
