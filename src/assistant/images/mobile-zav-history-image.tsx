/*
 * Shows a picture of an earlier question below its file name, or an alert with a retry button when
 * it cannot be read. The outer component keeps a count of retries inside the key of the inner one,
 * which reads the session's headers and loads the picture with them. Pressing retry raises the
 * count, so React mounts the inner component anew.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSessionHeaders } from "@/server/session/use-session-headers";
import { apiBaseUrl } from "@/server/transport/endpoints";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { ZavAttachment } from "../records/attachments";
import { ImagePreview } from "./components/image-preview";

type MobileZavHistoryImageProps = { attachment: ZavAttachment };

/** A picture that was sent with a question. */
export function MobileZavHistoryImage({ attachment }: MobileZavHistoryImageProps) {
  const [retries, setRetries] = useState(0);
  return (
    <HistoryImage
      key={`${attachment.id} ${retries}`}
      attachment={attachment}
      onRetry={() => setRetries(retries + 1)}
    />
  );
}

type HistoryImageProps = MobileZavHistoryImageProps & { onRetry: () => void };

function HistoryImage({ attachment: { id, filename }, onRetry }: HistoryImageProps) {
  const session = useSessionHeaders();
  // Nothing here sets this back to false: a retry clears it by mounting a new component under
  // another key.
  const [failed, setFailed] = useState(false);
  // Encoding keeps an id within one segment of the path: `a/b` becomes `a%2Fb`.
  const uri = `${apiBaseUrl}/api/zav/attachments/${encodeURIComponent(id)}`;
  return (
    <View style={styles.image}>
      <Text localize={false} numberOfLines={2} size="sm">
        {filename}
      </Text>
      {failed || session.state === "failed" ? (
        <>
          <AlertText>图片无法读取，可能已移除或访问权限已失效。</AlertText>
          <Pill raised label="重试读取图片" onPress={onRetry} />
        </>
      ) : (
        session.state === "ready" && (
          <ImagePreview
            source={{ uri, headers: session.headers }}
            filename={filename}
            onError={() => setFailed(true)}
          />
        )
      )}
    </View>
  );
}

const styles = StyleSheet.create({ image: { gap: 6 } });
