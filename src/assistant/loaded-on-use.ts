import { addZavInterfaceTexts } from "@/i18n/assistant/interface-texts";
import { prepareMarkdown } from "./markdown/zav-markdown";

// The chat library, the assistant's texts and all that shows them. Its doors load them from here and nowhere else: what
// two of them loaded apart would be moved to where they share it, into what every start loads.
export { MobileContentAssistant } from "./conversation/mobile-content-assistant";
export { MobileZavConversation } from "./conversation/mobile-zav-conversation";
export { MobileZavMemory } from "./memory/mobile-zav-memory";
export { MobileZavSettings } from "./settings/mobile-zav-settings";

// Here, because a screen of the settings opens without the module of the conversation ever being run.
addZavInterfaceTexts();
prepareMarkdown().catch(() => {});
