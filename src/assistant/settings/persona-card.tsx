/*
 * Offers the personas as pills and shows below them a description and a sample exchange for the
 * chosen one. One table links each persona to its label and to the part of the copy keys that
 * belongs to it. The chosen value comes from the parent and goes back through onChange, so the
 * card keeps no state. A value that the table lacks leaves the pills in place and drops the
 * sample.
 */
import { View } from "react-native";
import { zavCopy } from "@/i18n/assistant/zav-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { AppLanguage } from "@/model/app-language";
import { type EpisodeChatPersona, episodeChatPersonas } from "@/preferences/client-settings-choices";
import { ChoicePills } from "@/ui/choice-pills";
import { useMobileStyles } from "@/ui/kit-styles";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";

/**
 * The texts field is the middle of a copy key: SnarkyFriend leads to
 * episodeChatPersonaSnarkyFriendDescription and episodeChatPersonaSnarkyFriendExample. The literal
 * types kept by "as const" let the compiler check those keys, and "satisfies" demands an entry for
 * each persona.
 */
const personas = {
  "patient-coach": { label: "耐心教练", texts: "PatientCoach" },
  "direct-coach": { label: "直接教练", texts: "DirectCoach" },
  "curious-classmate": { label: "好奇同学", texts: "CuriousClassmate" },
  "cultural-guide": { label: "文化向导", texts: "CulturalGuide" },
  "snarky-friend": { label: "毒舌朋友", texts: "SnarkyFriend" },
  "tsundere-scholar": { label: "傲娇学者", texts: "TsundereScholar" },
  "theatrical-villain": { label: "戏剧反派", texts: "TheatricalVillain" },
  "laidback-strategist": { label: "随性军师", texts: "LaidbackStrategist" },
} as const satisfies Record<EpisodeChatPersona, { label: string; texts: string }>;

/**
 * The order of the pills is that of episodeChatPersonas, not that of the table above.
 */
const options = episodeChatPersonas.map((value) => ({ value, label: personas[value].label }));

/**
 * Asks for an own key, so a name inherited from Object.prototype does not pass for a language.
 */
const isTranslated = (language: string): language is AppLanguage => Object.hasOwn(zavCopy, language);

type PersonaCardProps = {
  value: EpisodeChatPersona;
  disabled: boolean;
  onChange: (persona: EpisodeChatPersona) => void;
};

/** The manner in which the assistant talks, with a sample of it. Another client may have chosen one that is newer than this app. */
export const PersonaCard = ({ value, disabled, onChange }: PersonaCardProps) => (
  <TitledSurface title="Zav 人设">
    <ChoicePills options={options} value={value} disabled={disabled} onChange={onChange} />
    {Object.hasOwn(personas, value) && <Sample persona={value} />}
  </TitledSurface>
);

/**
 * Mount it only for a persona that the table has, as PersonaCard does: for another the lookup
 * gives undefined, and taking it apart would throw.
 */
function Sample({ persona }: { persona: EpisodeChatPersona }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  // A language without assistant texts falls back to American English as a whole, so description
  // and sample are never in two languages.
  const texts = zavCopy[isTranslated(language) ? language : "en-US"].settings;
  const { label, texts: name } = personas[persona];
  return (
    <>
      <Text localize={false} size="sm">
        {texts[`episodeChatPersona${name}Description`]}
      </Text>
      <View style={{ gap: 4 }}>
        <Text localize={false} style={kit.meta}>
          {texts.episodeChatPersonaPreview}
        </Text>
        <Text localize={false} size="sm">
          {texts.episodeChatPersonaPreviewQuestion}
        </Text>
      </View>
      <View aria-live="polite" style={{ gap: 4 }}>
        <Text localize={false} style={kit.meta}>
          {`Zav · ${copy(label)}`}
        </Text>
        <Text localize={false} size="sm">
          {texts[`episodeChatPersona${name}Example`]}
        </Text>
      </View>
    </>
  );
}
