/*
 * Shows the copies saved under the current owner and lets them be opened or removed. The loading,
 * error and empty states are tested in that order before the list is drawn. Pressing the bin of a
 * row puts its material into `chosen`, which opens the confirmation; confirming runs the removal,
 * and success clears `chosen` and so closes the dialog. The row itself links to the material's
 * screen with the `offline` parameter set.
 */
import FileText from "lucide-react-native/icons/file-text";
import Play from "lucide-react-native/icons/play";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { oneOf } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { materialScreen } from "@/model/material-kind";
import { authClient } from "@/server/session/auth-client";
import { useContentOwnerId } from "@/server/session/use-content-owner-id";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { ContentCover } from "@/ui/content-cover";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Page } from "@/ui/page";
import { PressableLink } from "@/ui/pressable-link";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import type { OfflineMaterialSummary } from "./offline-records";
import { offlineDownloadsAvailable, useOfflineDownloads, useOfflineRemoval } from "./queries";

/** What the learner keeps on this device, to be opened without a network. */
export function DownloadsScreen() {
  // Also the key of `Downloads`: another owner mounts it anew, so a material chosen for deletion
  // or a failed removal does not carry over.
  const ownerId = useContentOwnerId();
  const goBack = useBack("/(tabs)/library");
  return (
    <Page>
      <Header title="离线下载" onBack={goBack} />
      <Downloads key={ownerId} ownerId={ownerId} />
    </Page>
  );
}

function Downloads({ ownerId }: { ownerId: string | undefined }) {
  const session = authClient.useSession();
  const list = useOfflineDownloads(ownerId);
  const removal = useOfflineRemoval(ownerId);
  const copy = useZavCopy();
  // Set while the dialog is open. A failed removal leaves it set, so the learner can confirm
  // again.
  const [chosen, setChosen] = useState<OfflineMaterialSummary>();
  // Without an owner the session decides: once it has settled, the code goes on to the states
  // below instead of loading for ever. Where downloads are not available the skeleton is skipped.
  if (offlineDownloadsAvailable && (ownerId ? list.isPending : session.isPending))
    return <DataState loading skeleton="list" title="正在加载离线下载" />;
  // Tested before the empty state, or a failed reading without data would look as if nothing had
  // been saved.
  if (list.isError)
    return <DataState title="无法读取下载" detail="请重试。" onRetry={() => void list.refetch()} />;
  if (!list.data?.length)
    return <DataState title="暂无下载内容" detail="在播放或阅读页面下载内容，即可离线打开。" />;
  return (
    <>
      <Surface style={styles.list}>
        {list.data.map((material, index) => (
          <DownloadRow
            key={`${material.kind} ${material.id}`}
            material={material}
            ruled={index < list.data.length - 1}
            onRemove={() => {
              // Clears the error of an earlier removal, or the dialog for this material would open
              // with it.
              removal.reset();
              setChosen(material);
            }}
          />
        ))}
      </Surface>
      {removal.isError && <DataState title="无法删除下载" detail="请重试。" />}
      {chosen && (
        <ConfirmationDialog
          destructive
          title="删除下载"
          confirmLabel={copy("删除", "Remove")}
          pending={removal.isPending}
          onClose={() => setChosen(undefined)}
          onConfirm={() => removal.mutate(chosen, { onSuccess: () => setChosen(undefined) })}
        >
          <Text localize={false}>{chosen.title}</Text>
          {/* The dialog may cover what the screen says. */}
          {removal.isError && <AlertText>无法删除下载</AlertText>}
        </ConfirmationDialog>
      )}
    </>
  );
}

/**
 * Looked up by the material's kind, so a further kind needs an entry here.
 */
const kinds = {
  episode: { Icon: Play, label: "音视频" },
  document: { Icon: FileText, label: oneOf("文档") },
};

type DownloadRowProps = { material: OfflineMaterialSummary; ruled: boolean; onRemove: () => void };

function DownloadRow({ material: { id, kind, title }, ruled, onRemove }: DownloadRowProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { Icon, label } = kinds[kind];
  // The same parameter that CopyInstead sets when a material could not be loaded.
  const href = { pathname: materialScreen[kind], params: { id, offline: "1" } };
  return (
    <View style={[kit.row, !ruled && styles.last]}>
      <PressableLink href={href} style={kit.rowMain}>
        <ContentCover Icon={Icon} iconSize={18} style={[kit.rowImage, styles.icon]} />
        <View style={kit.rowCopy}>
          <Text numberOfLines={2} localize={false} style={kit.rowTitle}>
            {title}
          </Text>
          <Text localize={false} style={kit.meta}>
            {copy(label)}
          </Text>
        </View>
      </PressableLink>
      <IconButton variant="card" Icon={Trash2} label="删除下载" onPress={onRemove} />
    </View>
  );
}

/**
 * `last` takes away the line under the final row: of three copies, indexes 0 and 1 are ruled and
 * index 2 is not.
 */
const styles = StyleSheet.create({
  list: { gap: 0, paddingVertical: 4 },
  last: { borderBottomWidth: 0 },
  icon: { width: 44, height: 44 },
});
