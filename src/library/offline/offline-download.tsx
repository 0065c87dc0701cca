/*
 * Offers the download of the material that is open and shows how it stands. The list of saved
 * copies decides between the button and the downloaded mark, while the download's own status adds
 * the pending label and the error.
 */
import Check from "lucide-react-native/icons/check";
import Download from "lucide-react-native/icons/download";
import { StyleSheet, View } from "react-native";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import { useThemeColors } from "@/ui/theme";
import { type DownloadableMaterial, useOfflineDownload, useOfflineDownloads } from "./queries";

type OfflineDownloadProps = {
  material: DownloadableMaterial;
  /** While something that belongs to the copy is missing: a copy stays as it was saved. */
  disabled?: boolean;
};

/** Saves what is open for a time without a network. */
export function OfflineDownload({ material, disabled }: OfflineDownloadProps) {
  const ownerId = useContentOwnerId();
  const { mutedForeground } = useThemeColors().colors;
  const { data: downloads } = useOfflineDownloads(ownerId);
  const { id, status, download } = useOfflineDownload(ownerId, material);
  // Until the list is read it is unknown whether a copy exists, so no button is offered too early.
  if (!ownerId || !id || !downloads) return null;
  // `downloadOfflineEpisode` throws without a media address, so the button is left out.
  if (material.kind === "episode" && !material.playback.mediaUrl) return null;
  // Kind and id count together. A copy that is there outranks the status: it hides the pending
  // label and the error alike.
  const isDownloaded = downloads.some((copy) => copy.id === id && copy.kind === material.kind);
  const Icon = isDownloaded ? Check : Download;
  const icon = <Icon size={14} color={mutedForeground} aria-hidden />;
  return (
    <View accessibilityLiveRegion="polite" style={styles.control}>
      {isDownloaded || status === "pending" ? (
        <Pill icon={icon} label={isDownloaded ? "已下载" : "正在下载…"} />
      ) : (
        <Pill icon={icon} label="下载供离线使用" disabled={disabled} onPress={download} />
      )}
      {status === "error" && !isDownloaded && <AlertText>下载失败。请检查网络后重试。</AlertText>}
    </View>
  );
}

const styles = StyleSheet.create({ control: { gap: 6, flexShrink: 1 } });
