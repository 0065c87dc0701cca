import type { ReactNode } from "react";
import { Modal, StyleSheet, View } from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Header } from "./header";
import { MobileKeyboardView } from "./keyboard-view";
import { adaptiveLayout } from "./layout";
import { Page } from "./page";
import { Pill } from "./pill";

type FullScreenFormProps = {
  title: string;
  /** While something runs the form can't be left. */
  locked: boolean;
  onClose: () => void;
  children: ReactNode;
};

/** A form over the whole window, for work that is either saved or dropped. Open as long as it is mounted. */
export function FullScreenForm({ title, locked, onClose, children }: FullScreenFormProps) {
  const still = useReducedMotion();
  const copy = useZavCopy();
  const leave = () => {
    if (!locked) onClose();
  };
  return (
    <Modal
      aria-label={copy(title)}
      supportedOrientations={["portrait", "landscape"]}
      animationType={still ? "none" : "slide"}
      onRequestClose={leave}
    >
      {/* A window of its own has insets of its own. */}
      <SafeAreaProvider>
        <MobileKeyboardView style={styles.fill}>
          <Page maxWidth={adaptiveLayout.formWidth} keyboardShouldPersistTaps="handled">
            <Header
              title={title}
              action={
                <View>
                  <Pill label="取消" disabled={locked} onPress={leave} />
                </View>
              }
            />
            {children}
          </Page>
        </MobileKeyboardView>
      </SafeAreaProvider>
    </Modal>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
