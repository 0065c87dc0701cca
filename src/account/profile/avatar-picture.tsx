import { type ReactNode, useState } from "react";
import { StyleSheet } from "react-native";
import { CoverImage } from "@/ui/cover-image";

type AvatarPictureProps = {
  uri: string | null;
  /** Stands in its place while there is no picture, or none that can be drawn. */
  children: ReactNode;
};

export function AvatarPicture({ uri, children }: AvatarPictureProps) {
  const [failed, setFailed] = useState<string>();
  if (!uri || uri === failed) return children;
  return <CoverImage uri={uri} style={StyleSheet.absoluteFill} onError={() => setFailed(uri)} />;
}
