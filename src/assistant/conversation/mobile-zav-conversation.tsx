/*
 * Puts a conversation together from messages, composer and layers, which all work on the one
 * `view` from `useConversationView`. The provider for the model preference stands around them.
 */
import { useState } from "react";
import { ZavModelPreferenceProvider } from "../engine/model-preference";
import { Composer } from "./components/composer";
import { Conversation } from "./components/conversation-area";
import { ConversationLayers } from "./components/conversation-layers";
import { MessageArea } from "./components/message-area";
import { type MobileZavConversationProps, useConversationView } from "./use-conversation-view";

/** Where a learner talks with the assistant. */
export const MobileZavConversation = (props: MobileZavConversationProps) => (
  <ZavModelPreferenceProvider>
    <OpenConversation {...props} />
  </ZavModelPreferenceProvider>
);

/**
 * A component of its own so that the hook runs below the provider; called beside it, the hook
 * could not read what the provider gives.
 */
function OpenConversation(props: MobileZavConversationProps) {
  const view = useConversationView(props);
  // Stays 0 until the first layout, so the composer must cope with that value.
  const [height, setHeight] = useState(0);
  return (
    <Conversation
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      // A sheet has a ground of its own.
      style={view.mode === "panel" && { backgroundColor: "transparent" }}
    >
      <MessageArea view={view} />
      <Composer view={view} height={height} />
      <ConversationLayers view={view} />
    </Conversation>
  );
}
