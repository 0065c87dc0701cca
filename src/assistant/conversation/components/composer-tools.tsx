/*
 * Draws the three controls for what goes along with a question: pictures, references and web
 * search. No state is kept here. Pictures and references are handed on to the view's `images` and
 * `chat`, while the web switch writes through `patch` and takes its look from `settings`, so it
 * turns only when those settings do.
 */
import Globe from "lucide-react-native/icons/globe";
import ImagePlus from "lucide-react-native/icons/image-plus";
import { useThemeColors } from "@/ui/theme";
import { zavMessageMaxImages } from "../../records/attachments";
import { zavContextMaterial } from "../../records/references";
import { MobileZavReferences } from "../../references/mobile-zav-references";
import type { ConversationView } from "../use-conversation-view";
import { PromptInputButton, PromptInputTools } from "./prompt-input";

/** What a question may take along: pictures, materials, the web. */
export function ComposerTools({ view, locked }: { view: ConversationView; locked: boolean }) {
  const { context, chat, images, speech, settings, patch, userId } = view;
  const { colors } = useThemeColors();
  const tools = settings.data?.settings.zavTools;
  // False while the settings are not loaded, so the switch looks off; it is disabled then too,
  // since `tools` is undefined.
  const searchesWeb = tools?.searchWeb ?? false;

  // Sends the opposite of what is shown: with search on, the patch holds `searchWeb: false`.
  // Without a user or loaded settings it returns early and leaves a standing error in place.
  function switchWebSearch() {
    if (!userId || !tools) return;
    view.setError(undefined);
    patch.mutate(
      { userId, patch: { zavTools: { searchWeb: !searchesWeb } } },
      { onError: () => view.setError("联网搜索设置保存失败，请重试。") },
    );
  }

  return (
    <PromptInputTools>
      <PromptInputButton
        label={images.picking ? "正在选择图片…" : "添加图片"}
        disabled={!chat.ready || locked || images.picking || images.items.length >= zavMessageMaxImages}
        onPress={images.pick}
      >
        <ImagePlus size={18} color={colors.mutedForeground} aria-hidden />
      </PromptInputButton>
      <MobileZavReferences
        chat={chat}
        userId={userId}
        readingEnabled={tools?.readSourceExcerpt ?? false}
        material={zavContextMaterial(context)}
        readOnly={speech.locked}
      />
      <PromptInputButton
        label="联网搜索"
        active={searchesWeb}
        disabled={!chat.ready || view.isHeld || chat.toolsPending || !tools || settings.isError}
        onPress={switchWebSearch}
      >
        <Globe size={18} color={searchesWeb ? colors.primary : colors.mutedForeground} aria-hidden />
      </PromptInputButton>
    </PromptInputTools>
  );
}
