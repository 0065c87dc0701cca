import type { ImagePickerAsset } from "expo-image-picker";
import type { MobileImageAsset } from "@/model/image-check";

/**
 * Lets the learner choose one picture from the photo library. Gives nothing when they cancel, or when the
 * screen that asked has gone meanwhile.
 */
export async function pickMobilePhoto(isMounted: () => boolean): Promise<MobileImageAsset | null> {
  const picker = await import("expo-image-picker");
  if (!isMounted()) return null;
  const result = await picker.launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: false,
    allowsEditing: false,
    quality: 1,
    preferredAssetRepresentationMode: picker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
  });
  const asset = result.assets?.[0];
  if (!isMounted() || result.canceled || !asset) return null;

  const { openLocalFile } = await import("@/platform/files");
  if (!isMounted()) return null;
  const file = await openLocalFile(asset.uri);
  file.close();
  return describePhoto(asset, file);
}

type Picked = Pick<ImagePickerAsset, "uri" | "fileName" | "mimeType"> & {
  file?: { name: string; type: string };
};

/** The file itself is the best witness; the picker fills in what the device does not tell. */
export function describePhoto(asset: Picked, file: { size: number; type: string }): MobileImageAsset {
  return {
    uri: asset.uri,
    name: asset.fileName || asset.file?.name || asset.uri.split("/").pop() || "image",
    size: file.size,
    mimeType: file.type || asset.file?.type || asset.mimeType,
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

/** One picture from either source, not yet checked. Nothing when the learner cancels or has left the screen. */
export async function pickMobileImage(source: MobileImageSource, isMounted: () => boolean) {
  const image = await (source === "photos" ? pickMobilePhoto(isMounted) : pickMobileImageFile());
  return isMounted() ? image : null;
}
