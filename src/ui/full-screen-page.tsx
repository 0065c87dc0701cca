import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { Modal, StyleSheet, View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Header } from "./header";
import { IconButton } from "./icon-button";
import { MobileKeyboardView } from "./keyboard-view";
import { spacing } from "./kit-styles";
import { adaptiveLayout } from "./layout";
import { Page, PageFrame } from "./page";
import { BarBelow } from "./page-edges";
import { Pill } from "./pill";

type FullScreenPageProps = {
  title: string;
  /** Chinese copy for the way out. */
  closeLabel: string;
  /** Draws the way out as an X, which only a screen reader hears the label of. */
  closesByIcon?: boolean;
  /** While something runs the page can't be left. */
  locked?: boolean;
  onClose: () => void;
  /** False for content that scrolls by itself, such as a long list: it gets all the room below the title. */
  scrolls?: boolean;
  children: ReactNode;
};

/** A page in a window of its own, which slides over the one that it belongs to. Open as long as it is mounted. */
export function FullScreenPage({
  title,
  closeLabel,
  closesByIcon = false,
  locked = false,
  onClose,
  scrolls = true,
  children,
}: FullScreenPageProps) {
  const still = useReducedMotion();
  const copy = useZavCopy();
  const leave = () => {
    if (!locked) onClose();
  };
  const wayOut = { label: closeLabel, disabled: locked, onPress: leave };
  const header = (
    <Header
      title={title}
      action={
        <View style={styles.leave}>
          {closesByIcon ? <IconButton Icon={X} {...wayOut} /> : <Pill {...wayOut} />}
        </View>
      }
    />
  );
  return (
    <Modal
      aria-label={copy(title)}
      supportedOrientations={["portrait", "landscape"]}
      animationType={still ? "none" : "slide"}
      onRequestClose={leave}
    >
      {/* A window of its own has insets of its own. */}
      <SafeAreaProvider>
        <BarBelow value={0}>
          {scrolls ? (
            <Page maxWidth={adaptiveLayout.formWidth}>
              {header}
              {children}
            </Page>
          ) : (
            <MobileKeyboardView style={styles.fill}>
              <PageFrame>
                <View style={styles.header}>{header}</View>
                {children}
              </PageFrame>
            </MobileKeyboardView>
          )}
        </BarBelow>
      </SafeAreaProvider>
    </Modal>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // A long label takes two lines rather than the room of the title.
  leave: { maxWidth: "45%" },
  header: {
    alignSelf: "center",
    width: "100%",
    maxWidth: adaptiveLayout.formWidth,
    paddingTop: 4,
    paddingBottom: 12,
    paddingHorizontal: spacing.gutter,
  },
});
