/*
 * Shows one conversation with the assistant as a full screen, chosen by the parameters of the
 * route. The outer component lays out the header and a centred column of limited width. The inner
 * one reads the parameters, turns away a malformed sentence link and otherwise mounts the
 * conversation, which is loaded on first use behind a fallback.
 */
import { useQuery } from "@tanstack/react-query";
import { useLocalSearchParams } from "expo-router";
import { lazy, Suspense } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useUserId } from "@/server/session/use-user-id";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { MobileKeyboardView } from "@/ui/keyboard-view";
import { spacing } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { PageFrame } from "@/ui/page";
import { BarBelow } from "@/ui/page-edges";
import { useBack } from "@/ui/use-back";
import { LoadingConversation } from "./loading-conversation";
import { notebookSourceQuery } from "./notebook-source";

// The chat library, its texts and all that belongs to a conversation: an app that hides them must not load them.
const MobileZavConversation = lazy(async () => ({
  default: (await import("./loaded-on-use")).MobileZavConversation,
}));

type Params = Partial<Record<"sessionId" | "sentenceId" | "messageId" | "sourceId", string>>;

/** The assistant on a screen of its own. */
export function ZavScreen() {
  const back = useBack("/(tabs)");
  const { bottom } = useSafeAreaInsets();
  return (
    // The keyboard covers the system's bar, for which the column keeps room already.
    <BarBelow value={bottom}>
      <MobileKeyboardView style={styles.fill}>
        <PageFrame>
          <View style={styles.header}>
            <Header title="Zav AI" onBack={back} />
          </View>
          <View style={[styles.column, { paddingBottom: bottom }]}>
            <RequestedConversation />
          </View>
        </PageFrame>
      </MobileKeyboardView>
    </BarBelow>
  );
}

function RequestedConversation() {
  const { sessionId, sentenceId, messageId, sourceId } = useLocalSearchParams<Params>();
  const userId = useUserId();
  // While this has no data, the message id from the link is handed on. Once the source is there,
  // its message id takes precedence and its text goes along.
  const source = useQuery(notebookSourceQuery(userId, sessionId, sourceId)).data;
  // Widened to unknown because the declared type proves nothing about a link: a repeated parameter
  // arrives as an array. An absent id is fine and means a general conversation, but a blank one is
  // refused.
  const sentence: unknown = sentenceId;
  if (sentence !== undefined && (typeof sentence !== "string" || !sentence.trim()))
    return <DataState title="句子链接无效" detail="请从句子详情重新打开。" />;

  const id = sentenceId?.trim();
  // A different identity gives a different key, so React mounts a fresh conversation and carries
  // no state over. Sentence "s1" alone gives "sentence:s1:new:", no parameters give
  // "general::new:". The source id is left out, so a source that arrives late changes props
  // without a remount.
  const identity = [id ? "sentence" : "general", id ?? "", sessionId ?? "new", messageId ?? ""];
  return (
    <Suspense fallback={<LoadingConversation />}>
      <MobileZavConversation
        key={identity.join(":")}
        context={id ? { type: "sentence", id } : { type: "general" }}
        mode="standalone"
        initialSessionId={sessionId}
        focusMessageId={source?.messageId ?? messageId}
        focusMessageText={source?.text}
      />
    </Suspense>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  header: { paddingHorizontal: spacing.gutter },
  column: {
    flex: 1,
    alignSelf: "center",
    width: "100%",
    maxWidth: adaptiveLayout.conversationWidth,
  },
});
