/*
 * Offers three ways to set the study time zone: typing it, pressing one of a few common zones, or
 * searching the full picker. All three write the same draft field, so they show the same value.
 * Below them stands the change of zone that the server snapshot announces, if there is one.
 */
import { fillCopy } from "@/i18n/fill-copy";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { LearningPreferencesSnapshot } from "@/model/learning-preferences-records";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import { quickTimeZones } from "../study-plan-draft";
import type { StudyPlanForm } from "../use-study-plan-form";
import { TimeZonePicker } from "./time-zone-picker";

type TimeZoneFieldsProps = { snapshot: LearningPreferencesSnapshot; form: StudyPlanForm };

export function TimeZoneFields({ snapshot, form }: TimeZoneFieldsProps) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const { draft, saving } = form;
  // Typed text goes into the draft as it is; spaces around it are trimmed when the update is
  // built, and an invalid zone is refused then.
  const change = (reviewTimeZone: string) => form.change({ reviewTimeZone });
  // The quick zones come from the snapshot, not from the draft, so the pills stay put while the
  // learner types. With Asia/Shanghai in force and UTC to come there are five: these two first,
  // then Tokyo, New York and London, since repeats are dropped. A pill is active only on an exact
  // match with the draft.
  return (
    <>
      <Text style={kit.cardTitle}>学习时区（每天 04:00 开始）</Text>
      <Input
        accessibilityLabel={copy("学习时区")}
        autoCapitalize="none"
        autoCorrect={false}
        editable={!saving}
        value={draft.reviewTimeZone}
        onChangeText={change}
      />
      <SideBySide>
        {quickTimeZones(snapshot).map((zone) => (
          <Pill
            key={zone}
            label={zone}
            localize={false}
            active={draft.reviewTimeZone === zone}
            disabled={saving}
            onPress={() => change(zone)}
          />
        ))}
      </SideBySide>
      <TimeZonePicker value={draft.reviewTimeZone} disabled={saving} onChange={change} />
      <Transition transition={snapshot.timeZoneTransition} />
    </>
  );
}

/** A new zone begins later than it was chosen, so the form says when. */
function Transition({ transition }: { transition: LearningPreferencesSnapshot["timeZoneTransition"] }) {
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  // The hooks stand above this return because React needs them called in the same order on every
  // render.
  if (!transition) return null;
  // A moment that cannot be put into words becomes an empty text, so the sentence still appears.
  return (
    <Text style={kit.meta}>
      {fillCopy("时区生效：{begins} → {timeZone}；进度重置：{resets}", {
        begins: momentText(transition.effectiveAt, language) ?? "",
        timeZone: transition.timeZone,
        resets: momentText(transition.resetAt, language) ?? "",
      })}
    </Text>
  );
}
