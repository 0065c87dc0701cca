/*
 * Edits how review cards are pronounced: which accents are offered, whether one plays by itself
 * and which one that is. Each control sends just its own field to the study plan form, which holds
 * the values until the learner saves.
 */
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { SettingsSwitch } from "@/ui/settings-row";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import type { StudyPlanForm } from "../use-study-plan-form";

const displays = [
  { value: "both", label: "英美双音" },
  { value: "uk", label: "英式" },
  { value: "us", label: "美式" },
] as const;

/**
 * There is no entry for both: automatic playback needs one accent.
 */
const accents = [
  { value: "uk", label: "自动播放英式" },
  { value: "us", label: "自动播放美式" },
] as const;

export function PronunciationFields({ form }: { form: StudyPlanForm }) {
  const kit = useMobileStyles();
  const { pronunciation, saving, changePronunciation } = form;
  const { autoPlay, display, autoPlayAccent } = pronunciation;
  // The accent is asked for only when playback is automatic and both accents are on. Until one is
  // picked it can be null, no pill is active and the form refuses to save. Choosing a single
  // accent, such as "uk", hides the question and lifts that block without touching the stored
  // accent.
  return (
    <>
      <Text style={kit.cardTitle}>复习卡发音</Text>
      <SegmentedControl
        label="复习卡发音"
        options={displays}
        value={display}
        disabled={saving}
        onChange={(value) => changePronunciation({ display: value })}
      />
      <SettingsSwitch
        plain
        title="自动播放发音"
        value={autoPlay}
        disabled={saving}
        onValueChange={(value) => changePronunciation({ autoPlay: value })}
      />
      {autoPlay && display === "both" && (
        <>
          <Text style={kit.meta}>选择自动播放的口音</Text>
          <SideBySide>
            {accents.map(({ value, label }) => (
              <Pill
                key={value}
                label={label}
                active={autoPlayAccent === value}
                disabled={saving}
                onPress={() => changePronunciation({ autoPlayAccent: value })}
              />
            ))}
          </SideBySide>
        </>
      )}
    </>
  );
}
