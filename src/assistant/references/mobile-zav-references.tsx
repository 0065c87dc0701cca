/*
 * Puts a button with the number of references into the prompt input and opens the picker from it.
 * The hook runs here and its result is handed down, so button and picker show the same list and
 * the count is there while the picker is closed. The picker changes the choice and the typed text
 * only through the setters it is given.
 */
import LibraryBig from "lucide-react-native/icons/library-big";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { PromptInputButton } from "../conversation/components/prompt-input";
import { ReferencePicker } from "./components/reference-picker";
import type { MaterialChoice } from "./queries";
import { type MobileZavReferencesProps, useConversationReferences } from "./use-conversation-references";

/** Says how many materials the conversation may read from, and opens their choice. */
export function MobileZavReferences(props: MobileZavReferencesProps) {
  const references = useConversationReferences(props);
  // The picker is mounted only while this is true, so closing it discards whatever state it holds
  // itself.
  const [isOpen, setIsOpen] = useState(false);
  // Kept here, so that the choice is found again as it was left.
  const [choice, setChoice] = useState<MaterialChoice>({ scope: "favorites", search: "", page: 1 });
  // The raw text of the field, apart from `choice.search`, so an unsubmitted word also survives
  // closing.
  const [typed, setTyped] = useState("");
  const { colors } = useThemeColors();
  // Is 0 while the references load, too, so the button looks inactive until they arrive.
  const count = references.references.length;
  const color = count > 0 ? colors.primary : colors.mutedForeground;
  return (
    <>
      <PromptInputButton
        label={fillCopy("引用资料 ({count}/4)", { count })}
        active={count > 0}
        onPress={() => setIsOpen(true)}
      >
        <LibraryBig size={18} color={color} aria-hidden />
        {count > 0 && (
          <Text aria-hidden allowFontScaling={false} style={[styles.count, { color }]}>
            {count}
          </Text>
        )}
      </PromptInputButton>
      {isOpen && (
        <ReferencePicker
          {...props}
          references={references}
          choice={choice}
          typed={typed}
          onChoose={setChoice}
          onType={setTyped}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  count: { position: "absolute", top: 0, right: 2, fontSize: 10, lineHeight: 12, fontWeight: "700" },
});
