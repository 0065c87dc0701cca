/*
 * Frames the page where the learner manages what the assistant remembers. The user id decides what
 * stands under the header: without one a loading row shows, and with one the lazily imported list
 * mounts, with the same row as its Suspense fallback until the module has arrived.
 */
import { lazy, Suspense } from "react";
import { StyleSheet, View } from "react-native";
import { useUserId } from "@/server/session/use-user-id";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { useBack } from "@/ui/use-back";

// It brings the texts that only the assistant's screens need.
const MobileZavMemory = lazy(async () => ({
  default: (await import("../loaded-on-use")).MobileZavMemory,
}));

/** All that the assistant remembers. */
export function ZavMemoryScreen() {
  const userId = useUserId();
  // One element serves both waits, for the user id and for the module.
  const loading = (
    <View style={styles.header}>
      <DataState loading skeleton="list" title="正在加载记忆…" />
    </View>
  );
  // The key mounts the list anew when the user id changes, so its component state cannot pass to
  // another account.
  return (
    <PageFrame>
      <View style={styles.column}>
        <View style={styles.header}>
          <Header title="管理记忆" onBack={useBack("/settings-zav")} />
        </View>
        {userId ? (
          <Suspense fallback={loading}>
            <MobileZavMemory key={userId} userId={userId} manage />
          </Suspense>
        ) : (
          loading
        )}
      </View>
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  column: { flex: 1, alignSelf: "center", width: "100%", maxWidth: adaptiveLayout.pageWidth },
  header: { paddingTop: 4, paddingBottom: 12, paddingHorizontal: spacing.gutter },
});
