/*
 * Lets the learner pick one voice for reading aloud and one for calls, and listen to samples of
 * the former. The stored pair comes from useZavVoicePreferences, and each choice saves the whole
 * pair again. The preview is separate from the choice: local state names the voice that plays, and
 * mounting or unmounting ZavVoicePreview starts or ends the sound.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { type ZavSpeechVoice, zavSpeechVoice } from "@/preferences/speech-voices";
import { ChoicePills } from "@/ui/choice-pills";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { FormField } from "@/ui/form-field";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { type ZavCallVoice, type ZavVoicePreferences, zavCallVoice } from "../records/voice";
import { useZavVoicePreferences } from "./use-zav-voice-preferences";
import { ZavVoicePreview } from "./zav-voice-preview";

/**
 * The Record type demands a label for each voice of the schema, so a voice that is added there
 * does not compile until it is named here.
 */
const speechLabels: Record<ZavSpeechVoice, string> = {
  longanyang: "晨阳",
  longxiaochun_v3: "知夏",
  longanyun_v3: "暖辰",
  longyingtao_v3: "静语",
  longanhuan_v3: "悦晴",
  longxiaoxia_v3: "书宁",
};

const callLabels: Record<ZavCallVoice, string> = {
  longanqian: "安浅",
  longanlingxin: "灵心",
  longanlingxi: "灵溪",
  longanxiaoxin: "小欣",
  longanlufeng: "陆风",
};

/**
 * Built once outside the component, as neither the values nor the labels depend on props or state.
 */
const callVoices = zavCallVoice.options.map((value) => ({ value, label: callLabels[value] }));

/** The voices that read aloud and that speak in calls. */
export function MobileZavVoiceSettings({ userId }: { userId: string | undefined }) {
  const { voices: chosen, isReading, retry, save } = useZavVoicePreferences(userId);
  // At most one voice is previewed, and undefined means silence. Pressing another voice replaces
  // the value, and the key on the preview then mounts a new player.
  const [previewed, preview] = useState<ZavSpeechVoice>();
  const [hasFailed, setHasFailed] = useState(false);
  // There are no voices while the device is read, and also when the stored text cannot be read. In
  // the second case retry puts the defaults in place instead of reading again.
  if (!chosen)
    return (
      <DataState
        loading={isReading}
        skeleton="form"
        title="音色设置"
        detail="正在读取本机音色偏好；读取失败时可重试。"
        onRetry={retry}
      />
    );

  // Clears the preview only if this voice is still the current one. When the end of voice A is
  // reported after B was pressed, current is B and stays, so a late report cannot silence the new
  // sample.
  const stop = (voice: ZavSpeechVoice) => preview((current) => (current === voice ? undefined : current));
  // The store takes the pair as a whole, so the other voice is carried along. With longanyang and
  // longanqian chosen, a change of speech to longyingtao_v3 saves longyingtao_v3 with longanqian.
  const choose = (change: Partial<ZavVoicePreferences>) => save.mutate({ ...chosen, ...change });
  return (
    <TitledSurface title="语音音色">
      {previewed && (
        <ZavVoicePreview
          key={previewed}
          voice={previewed}
          stop={stop}
          fail={(voice) => {
            // The preview has to be unmounted too, or its button would go on offering to stop a
            // sound that failed.
            stop(voice);
            setHasFailed(true);
          }}
        />
      )}
      <FailureLine error={hasFailed} text="试听失败，请检查网络后重试。" />
      <Text size="sm" tone="muted">
        按账号保存在本机，下次朗读或通话生效。
      </Text>
      <FailureLine error={save.error} text="音色保存失败，请重试。" />
      <FormField label="朗读音色">
        <View style={styles.voices}>
          {zavSpeechVoice.options.map((voice) => (
            <View key={voice} style={styles.voice}>
              <Pill
                label={speechLabels[voice]}
                active={voice === chosen.speech}
                disabled={save.isPending}
                onPress={() => choose({ speech: voice })}
              />
              <PreviewButton
                voice={voice}
                isPlaying={voice === previewed}
                onPress={() => {
                  // An earlier failure is forgotten at each press, also at one that only stops the
                  // sample.
                  setHasFailed(false);
                  preview(voice === previewed ? undefined : voice);
                }}
              />
            </View>
          ))}
        </View>
      </FormField>
      <ChoicePills
        label="通话音色"
        options={callVoices}
        value={chosen.call}
        disabled={save.isPending}
        onChange={(call) => choose({ call })}
      />
    </TitledSurface>
  );
}

type PreviewButtonProps = { voice: ZavSpeechVoice; isPlaying: boolean; onPress: () => void };

function PreviewButton({ voice, isPlaying, onPress }: PreviewButtonProps) {
  const copy = useZavCopy();
  // The visible label is the same beside each voice that is silent, so the spoken one adds the
  // voice's name to tell them apart.
  const label = isPlaying ? "停止试听" : "免费试听";
  return (
    <Pill label={label} aria-label={`${copy(label)} · ${copy(speechLabels[voice])}`} onPress={onPress} />
  );
}

const styles = StyleSheet.create({
  voices: { flexDirection: "row", flexWrap: "wrap", gap: 16 },
  voice: { alignItems: "flex-start", gap: 6 },
});
