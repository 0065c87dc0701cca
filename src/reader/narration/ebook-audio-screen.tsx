/*
 * Turns the route's parameters and the signed-in user into the edition that the audio view needs.
 * The frame and header are drawn in every case, while the part below them chooses between a
 * loading state, a notice and the book.
 */
import { useLocalSearchParams } from "expo-router";
import { StyleSheet, View } from "react-native";
import { asString } from "@/model/record-fields";
import { authClient } from "@/server/session/auth-client";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { LoadingSkeleton } from "@/ui/skeleton";
import { useBack } from "@/ui/use-back";
import { EbookAudio } from "./components/ebook-audio";

/** A book read aloud. The reader says which version of the book it shows and which chapter is open. */
export function EbookAudioScreen() {
  return (
    <PageFrame>
      <View style={styles.area}>
        <Header title="听书" onBack={useBack("/(tabs)/library")} />
        <OpenedBook />
      </View>
    </PageFrame>
  );
}

function OpenedBook() {
  const parameters = useLocalSearchParams();
  const session = authClient.useSession();
  const documentId = asString(parameters.id);
  const checksum = asString(parameters.checksum);
  const userId = session.data?.user.id;
  if (!documentId || !checksum) return <DataState title="书籍不可用" />;
  // Looks at the user before the pending state, so a session that is loading again but still has
  // its user keeps the player on screen.
  if (!userId) {
    if (session.isPending) return <LoadingSkeleton layout="list" label="正在加载音频…" />;
    return <DataState title="书籍不可用" />;
  }
  // The key joins user, book and version, so a change in any of them mounts the view anew with
  // fresh state. A missing chapter becomes 0.
  return (
    <EbookAudio
      key={JSON.stringify([userId, documentId, checksum])}
      edition={{ userId, documentId, checksum }}
      chapter={Number(parameters.chapter ?? 0)}
      title={asString(parameters.title) ?? ""}
    />
  );
}

const styles = StyleSheet.create({
  area: {
    flex: 1,
    gap: 12,
    width: "100%",
    maxWidth: adaptiveLayout.pageWidth,
    alignSelf: "center",
    paddingTop: 4,
    paddingHorizontal: spacing.gutter,
  },
});
