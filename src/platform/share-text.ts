import { Share } from "react-native";

/** Opens the system's share sheet for a text, below its title if it has one. Closing it without a choice is no failure. */
export async function shareText(title: string | undefined, text: string) {
  try {
    await Share.share({ title, message: title ? `${title}\n\n${text}` : text }, { dialogTitle: title });
  } catch (error) {
    // Browsers report a closed sheet like this.
    if (!(error instanceof Error && error.name === "AbortError")) throw error;
  }
}
