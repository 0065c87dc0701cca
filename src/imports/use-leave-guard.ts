/*
 * Holds back navigation while an upload runs and shows an alert, where the learner either stays or
 * aborts the upload and leaves.
 */
import { useNavigation } from "expo-router";
import { usePreventRemove } from "expo-router/react-navigation";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { showAlert } from "@/platform/alerts";

/** Asks before the learner leaves the screen while a file is on its way. */
export function useLeaveGuard(uploading: boolean, abort: () => void) {
  const navigation = useNavigation();
  const copy = useZavCopy();
  usePreventRemove(uploading, ({ data }) =>
    showAlert({
      title: copy("上传尚未完成"),
      message: copy("离开会中断尚未完成的文件上传；已提交的任务继续在服务器处理。"),
      buttons: [
        { text: copy("继续等待"), style: "cancel" },
        {
          text: copy("离开"),
          // The upload is stopped first; then the very navigation that was held back is carried
          // out.
          onPress: () => {
            abort();
            navigation.dispatch(data.action);
          },
        },
      ],
    }),
  );
}
