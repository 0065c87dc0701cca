/*
 * Draws the pending alert from the currentAlert store as an AlertDialog, and nothing while the
 * store holds none.
 */
import { type AlertButton, closeAlert, currentAlert } from "@/platform/alerts";
import { useStore } from "@/platform/use-store";
import { AlertDialog } from "./alert-dialog";
import { Text } from "./text";

/** Shows the alerts that the browser cannot show by itself; on a phone there never is one. */
export function AlertHost() {
  const alert = useStore(currentAlert);
  if (!alert) return null;
  const buttons: AlertButton[] = alert.buttons.length > 0 ? alert.buttons : [{ text: "好" }];
  const answer = ({ text, style, onPress }: AlertButton) => ({
    label: text,
    destructive: style === "destructive",
    // Closes first, so that an alert raised by onPress is not closed along with this one.
    onPress: () => {
      closeAlert();
      onPress?.();
    },
  });
  // Only the first cancel button takes the cancel place; a second one stays among the actions.
  const cancel = buttons.find((button) => button.style === "cancel");
  return (
    <AlertDialog
      title={alert.title}
      localize={false}
      cancel={cancel && answer(cancel)}
      actions={buttons.filter((button) => button !== cancel).map(answer)}
    >
      {alert.message && <Text localize={false}>{alert.message}</Text>}
    </AlertDialog>
  );
}
