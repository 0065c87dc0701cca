/*
 * Lays out the pictures of a draft in a row that scrolls sideways, with a preview, a name and the
 * state of the upload. No state is held here: items come from `draft`, and the buttons hand the id
 * of their item back to it. An error takes the place of the progress and brings a retry button,
 * while removing is offered with or without one.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { fillCopy, foreignWords } from "@/i18n/fill-copy";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { ImagePreview } from "./components/image-preview";
import type { ZavImageDraftItem } from "./image-draft";
import type { ZavImageDraft } from "./use-mobile-zav-image-draft";

/**
 * The attachment is looked at before the progress. An upload that is done may still stand at 1,
 * and would otherwise go on saying that it is being confirmed.
 */
function progressText({ attachment, progress }: ZavImageDraftItem) {
  if (attachment) return "上传完成";
  // All of it is on its way, and the server has not said yet that it is there.
  if (progress === 1) return "正在确认上传…";
  // A share of 0.426 shows as 43. Rounding can show 100 a little early: 0.996 is not yet 1, so it
  // still comes through here.
  return fillCopy("上传中 {percent}", { percent: Math.round(progress * 100) });
}

type MobileZavImageDraftsProps = { draft: ZavImageDraft; disabled: boolean };

/** The pictures that go along with the next question. */
export function MobileZavImageDrafts({ draft, disabled }: MobileZavImageDraftsProps) {
  if (draft.items.length === 0) return null;
  return (
    <ScrollView horizontal keyboardShouldPersistTaps="handled" contentContainerStyle={styles.row}>
      {draft.items.map((item) => (
        <View key={item.id} style={styles.card}>
          <ImagePreview source={{ uri: item.image.uri }} filename={item.image.name} />
          <Text localize={false} numberOfLines={1} size="sm">
            {item.image.name}
          </Text>
          {item.error ? (
            <AlertText>{foreignWords(item.error, "图片处理失败，请重试。")}</AlertText>
          ) : (
            <Text size="xs" tone="muted">
              {progressText(item)}
            </Text>
          )}
          {item.error && (
            <Pill raised label="重试上传" disabled={disabled} onPress={() => draft.retry(item.id)} />
          )}
          <Pill raised label="移除图片" disabled={disabled} onPress={() => draft.remove(item.id)} />
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { gap: 12 },
  card: { width: 150, gap: 6 },
});
