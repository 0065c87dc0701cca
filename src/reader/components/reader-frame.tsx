import ArrowLeft from "lucide-react-native/icons/arrow-left";
import type { ReactNode } from "react";
import { StyleSheet, View, type ViewProps } from "react-native";
import { IconButton } from "@/ui/icon-button";
import { spacing } from "@/ui/kit-styles";
import { PageFrame } from "@/ui/page";
import { Text } from "@/ui/text";
import { useBack } from "@/ui/use-back";
import { useIosWindowControlsInset } from "@/ui/window-controls";

type ReaderFrameProps = ViewProps & {
  title?: string;
  /** False when the title is the material's own. */
  localize?: boolean;
  /** At the end of the top bar. */
  actions?: ReactNode;
};

/** The ground of every reader page, with the way back. */
export function ReaderFrame({ title, localize, actions, children, ...rest }: ReaderFrameProps) {
  const back = useBack("/(tabs)/library");
  return (
    <PageFrame {...rest}>
      <View style={[styles.header, { marginTop: useIosWindowControlsInset() }]}>
        <IconButton variant="player" Icon={ArrowLeft} label="返回" onPress={back} />
        <Text accessibilityRole="header" numberOfLines={1} localize={localize} style={styles.title}>
          {title}
        </Text>
        {actions}
      </View>
      {children}
    </PageFrame>
  );
}

/** What stands in place of the text: it is loading, or there is none. */
export const ReaderMessage = (props: ViewProps) => <View {...props} style={styles.message} />;

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: 4, minHeight: 48, paddingHorizontal: 10 },
  message: { paddingHorizontal: spacing.gutter },
  title: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: "700" },
});
