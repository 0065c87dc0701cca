import { useRouter } from "expo-router";
import { Children, type PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import type { ZavToolPart } from "../records/messages";
import type { NotionReadAction } from "../records/notion-records";

export type ZavToolCardProps = {
  part: ZavToolPart;
  /** The reply that holds the call is still being written. */
  streaming: boolean;
  messageId: string;
  onSession: (id: string) => void;
  /** Absent while no question can be sent, like the next one. */
  onFollowUp?: (text: string) => void;
  onNotionAction?: (text: string, action: NotionReadAction) => void;
};

type ToolSurfaceProps = PropsWithChildren<{
  /** In the learner's language. */
  title: string;
  /** How far the call has come. */
  status?: string;
}>;

/** The frame of every tool's card. */
export const ToolSurface = ({ title, status, children }: ToolSurfaceProps) => (
  <TitledSurface small title={title} localize={false} style={styles.surface}>
    {status && (
      <Text size="xs" tone="muted">
        {status}
      </Text>
    )}
    {children}
  </TitledSurface>
);

export const ToolNote = ({ text }: { text: string }) => (
  <Text size="sm" tone="muted">
    {text}
  </Text>
);

type ToolResultProps = { title: string; detail?: string; onOpen?: () => void };

/** Something that a tool has found, in its own words. */
export const ToolResult = ({ title, detail, onOpen }: ToolResultProps) => (
  <View>
    {onOpen ? (
      <PressableView hitSlop={6} onPress={onOpen}>
        <Text size="sm" tone="primary" localize={false} style={styles.result}>
          {title}
        </Text>
      </PressableView>
    ) : (
      <Text selectable size="sm" localize={false} style={styles.result}>
        {title}
      </Text>
    )}
    {detail ? (
      <Text selectable size="xs" tone="muted" localize={false}>
        {detail}
      </Text>
    ) : null}
  </View>
);

/** What can be done next, if there is anything. */
export const ToolActions = ({ children }: PropsWithChildren) =>
  Children.toArray(children).length > 0 && <SideBySide>{children}</SideBySide>;

export function ManageConnections() {
  const router = useRouter();
  return <Pill label="连接管理" onPress={() => router.navigate("/settings-integrations")} />;
}

const styles = StyleSheet.create({
  surface: { gap: 10 },
  result: { fontWeight: "600" },
});
