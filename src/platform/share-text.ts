import { Share } from "react-native";

/** Opens the system's share sheet. Closing it without a choice is no failure. */
export async function shareText(title: string, text: string) {
  try {
    await Share.share({ title, message: `${title}\n\n${text}` }, { dialogTitle: title });
  } catch (error) {
    // Browsers report a closed sheet like this.
    if (!(error instanceof Error && error.name === "AbortError")) throw error;
  }
}
