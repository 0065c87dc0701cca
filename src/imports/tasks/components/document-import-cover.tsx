/*
 * Lays a document's cover over a stand of icon and format that is drawn in any case. The outer
 * component decides which address may be loaded and whether the request needs the session; the
 * inner one waits for the headers and draws the image. When there is no address, no session yet or
 * a failed load, the stand simply stays visible.
 */
import { Image } from "expo-image";
import FileText from "lucide-react-native/icons/file-text";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSessionHeaders } from "@/server/session/use-session-headers";
import { useUserId } from "@/server/session/use-user-id";
import { apiBaseUrl } from "@/server/transport/endpoints";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { ImportTask } from "../import-tasks";

/** The cover of a document that is being imported, or has been; its format where there is none. */
export function DocumentImportCover({ task }: { task: ImportTask }) {
  const userId = useUserId();
  const { colors } = useThemeColors();
  const reference = task.document?.coverUrl ?? task.documentImport?.coverUrl ?? "";
  const format = task.document?.format ?? task.documentImport?.format;
  // Only the exact cover path of this very task is signed. With the id "a/b" that is
  // /api/document-imports/a%2Fb/cover; a full web address never matches and is loaded unsigned.
  const isPrivate = reference === `/api/document-imports/${encodeURIComponent(task.id)}/cover`;
  const isOpen = /^https?:\/\//i.test(reference);
  // A private cover waits for the user id. Any other reference that is not http or https, such as
  // another relative path, gives no address.
  const address = isPrivate && userId ? apiBaseUrl + reference : isOpen ? reference : undefined;
  return (
    <View aria-hidden style={[styles.cover, { backgroundColor: colors.secondary }]}>
      <View style={styles.stand}>
        <FileText size={20} color={colors.mutedForeground} />
        {format && (
          <Text localize={false} numberOfLines={1} size="xs" tone="muted">
            {format.toUpperCase()}
          </Text>
        )}
      </View>
      {address && <ImportCoverImage key={`${userId} ${address}`} address={address} signed={isPrivate} />}
    </View>
  );
}

/** Never cached: the next account on this device must not find it. */
function ImportCoverImage({ address, signed }: { address: string; signed: boolean }) {
  const session = useSessionHeaders(signed);
  // Stays true for as long as the component is mounted. The key made of user and address mounts a
  // new one when either changes, which gives the new image its own try.
  const [failed, setFailed] = useState(false);
  if (failed || session.state !== "ready") return null;
  return (
    <Image
      source={{ uri: address, headers: session.headers }}
      alt=""
      cachePolicy="none"
      contentFit="cover"
      onError={() => setFailed(true)}
      style={StyleSheet.absoluteFill}
    />
  );
}

const styles = StyleSheet.create({
  cover: { width: 56, height: 80, borderRadius: 6, overflow: "hidden" },
  stand: { flex: 1, alignItems: "center", justifyContent: "center", gap: 4, padding: 4 },
});
