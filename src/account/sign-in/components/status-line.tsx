import { useEffect } from "react";
import { View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { announce } from "@/ui/announce";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { LoginMessage } from "../login-form-state";
import { useScreenStyles } from "./login-styles";

/** How the last action went. Also read aloud. */
export function StatusLine({ message }: { message: LoginMessage | undefined }) {
  const styles = useScreenStyles();
  const { danger } = useThemeColors();
  const text = useZavCopy()(message?.text ?? "");
  const count = message?.count;
  useEffect(() => {
    if (count) announce(text);
  }, [count, text]);
  return (
    // Stands there before its first text does: a region that comes together with a text is not read.
    <View role="status" style={!message && styles.statusEmpty}>
      {message && (
        <Text key={count} localize={false} style={[styles.status, message.isError && { color: danger }]}>
          {text}
        </Text>
      )}
    </View>
  );
}
