/*
 * Shows the form for the assistant's settings once there is a signed-in user and loaded settings;
 * until then a placeholder or an error with a retry stands in its place. Persona, learning profile
 * and tools are read from the synced settings, and their changes all go through one patch
 * mutation, whose state disables these controls and fills the outcome line. Memory and voices get
 * just the user id and take no part in that mutation.
 */
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import type { SyncedClientSettingsPatch } from "@/preferences/client-settings-record";
import { useMobileZavSettings } from "@/preferences/use-mobile-zav-settings";
import { DataState } from "@/ui/data-state";
import { FailureLine } from "@/ui/failure-line";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { MobileZavMemory } from "../memory/mobile-zav-memory";
import { MobileZavVoiceSettings } from "./mobile-zav-voice-settings";
import { PersonaCard } from "./persona-card";
import { SettingToggle } from "./setting-toggle";
import { ToolsCard } from "./tools-card";

/** All that the learner sets for the assistant. A change shows once the server has taken it. */
export function MobileZavSettings() {
  const copy = useZavCopy();
  const { settings, patch, userId } = useMobileZavSettings();
  // The error shows only while no request runs, so a press on retry turns the view back into the
  // loading form. A missing user id without an error also looks like loading.
  if (!userId || !settings.data)
    return settings.isError && !settings.isFetching ? (
      <DataState
        title="设置加载失败"
        detail={copy("检查网络后重试。", "Check your connection and retry.")}
        onRetry={() => void settings.refetch()}
      />
    ) : (
      <DataState loading skeleton="form" title="正在读取 Zav 设置" />
    );

  const { episodeChatPersona, zavUseLearningProfile, zavTools } = settings.data.settings;
  // Only the changed fields are sent, so one switch does not write back the values that this
  // screen holds for the others.
  const change = (fields: SyncedClientSettingsPatch) => patch.mutate({ userId, patch: fields });
  // The user id in the two keys makes React mount memory and voices afresh when the account
  // changes, so state such as a running preview does not carry over.
  return (
    <>
      <MobileZavMemory key={`memory ${userId}`} userId={userId} />
      <MobileZavVoiceSettings key={`voices ${userId}`} userId={userId} />
      {!patch.isIdle && (
        <View style={styles.outcome}>
          <FailureLine error={patch.error} text="保存失败，设置未生效。请重试。" />
          {patch.isSuccess && (
            <Text role="status" size="sm" tone="muted">
              已同步到账号。
            </Text>
          )}
        </View>
      )}
      <PersonaCard
        value={episodeChatPersona}
        disabled={patch.isPending}
        onChange={(persona) => change({ episodeChatPersona: persona })}
      />
      <Surface>
        <SettingToggle
          title={copy("参考我的学习资料")}
          checked={zavUseLearningProfile}
          disabled={patch.isPending}
          onChange={(isOn) => change({ zavUseLearningProfile: isOn })}
        />
        <Text size="sm" tone="muted">
          Zav 普通对话可参考学习目标、英语等级和兴趣。句子解析始终参考学习档案。
        </Text>
      </Surface>
      <ToolsCard
        userId={userId}
        tools={zavTools}
        disabled={patch.isPending}
        onChange={(tool, isOn) => change({ zavTools: { [tool]: isOn } })}
      />
    </>
  );
}

const styles = StyleSheet.create({
  // A line, also while the next change is saved: without it all switches below would jump at each press.
  outcome: { minHeight: 20 },
});
