import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { useComposer } from "../use-composer";
import type { ConversationView } from "../use-conversation-view";
import { ZavModelMenu, type ZavModelMenuItem } from "./zav-model-menu";

type ModelChoiceProps = { view: ConversationView; composer: ReturnType<typeof useComposer> };

/** The models that can answer, with what they cost against each other. */
export function ModelChoice({ view, composer }: ModelChoiceProps) {
  const { models, modelId, modelsLoading, modelsError } = view.chat;
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const items: ZavModelMenuItem[] = models.map((model) => {
    const { id, available, supportsImages } = model;
    const name = `${model.name} · ${numberText(model.multiplier, language)}×`;
    // The translations bring their own blank.
    const absence = available ? "" : copy(" · 不可用");
    return {
      id,
      label: name + absence,
      accessibilityLabel: name + (supportsImages ? copy(" · 支持图片") : "") + absence,
      provider: model.provider,
      supportsImages,
      selected: id === modelId,
      disabled: !available,
      onSelect: () => void composer.changeModel(id),
    };
  });
  if (modelsError) items.unshift({ id: "retry", label: copy("重新加载模型"), onSelect: view.readAgain });
  if (modelsLoading)
    items.unshift({ id: "loading", label: copy("正在加载模型…"), disabled: true, onSelect() {} });
  return (
    <ZavModelMenu
      label={models.find(({ id }) => id === modelId)?.name ?? copy("选择模型")}
      // A conversation brings the model of its last reply, which would take the place of a choice made before.
      disabled={!view.chat.ready || view.isHeld || composer.isChangingModel}
      items={items}
    />
  );
}
