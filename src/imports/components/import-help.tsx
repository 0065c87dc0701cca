/*
 * Shows a sheet with the accepted file formats, the charging rule and the size limits. The texts
 * are fixed, so a change to the formats or limits enforced elsewhere has to be repeated here by
 * hand. The sheet keeps no state of its own and leaves closing to the caller through onClose.
 */
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { MaterialSheet } from "@/ui/material-sheet";
import { Text } from "@/ui/text";

/** What can be imported, and what it costs. */
export function ImportHelp({ onClose }: { onClose: () => void }) {
  // Needed for the second paragraph, which brings its own English sentence along; the first is
  // handed to Text as Chinese copy.
  const copy = useZavCopy();
  // The two paragraphs take different routes to the reader's language. The second is already
  // localized by copy, so its Text has localize={false} and does not treat the finished sentence
  // as copy again.
  return (
    <MaterialSheet title="导入说明" onClose={onClose}>
      {() => (
        <View style={styles.content}>
          <Text size="sm">
            评估后积分可用时自动处理，成功按报价扣费，失败不扣费。支持
            MP4、MOV、WEBM、MP3、M4A、WAV、AAC、OGG，以及 Markdown、EPUB、MOBI、AZW3、FB2、FBZ 和 KEPUB。
          </Text>
          <Text localize={false} size="sm">
            {copy(
              "媒体上限 500 MB，文档上限 100 MB。开始上传后可以把 App 切到后台。回到 App 查看任务是否已创建。",
              "Media files can be up to 500 MB and documents up to 100 MB. Once the upload starts, you can switch to another app. Return to check whether the import task was created.",
            )}
          </Text>
        </View>
      )}
    </MaterialSheet>
  );
}

const styles = StyleSheet.create({ content: { gap: 12, paddingHorizontal: 20, paddingBottom: 12 } });
