import { StyleSheet, View } from "react-native";
import { CopyInstead } from "@/library/offline/copy-instead";
import { failureText } from "@/server/transport/failure-text";
import { DataState } from "@/ui/data-state";
import { Pill } from "@/ui/pill";

type ReaderFailureProps = {
  documentId: string;
  error: Error | null;
  onRetry: () => void;
  /** Present when another part of the text was open before. */
  onReturn?: () => void;
};

/** Stands in place of a text that does not open. One that the learner came from does, also without a network. */
export const ReaderFailure = ({ documentId, error, onRetry, onReturn }: ReaderFailureProps) => (
  <View>
    {!onReturn && <CopyInstead kind="document" id={documentId} />}
    <DataState
      title="阅读内容加载失败"
      detail={error ? failureText(error) : "请返回资料库重新打开，或检查 API 服务和登录状态。"}
      onRetry={onRetry}
    />
    {onReturn && (
      <View style={styles.wayBack}>
        <Pill label="回到刚才的位置" onPress={onReturn} />
      </View>
    )}
  </View>
);

const styles = StyleSheet.create({ wayBack: { alignSelf: "center" } });
