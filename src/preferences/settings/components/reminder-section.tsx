/*
 * Turns the daily review reminder on and off and moves it to another hour. The hook reads and
 * schedules the reminder; here are only the choices and the text of the last failure. Each press
 * goes through one function, which clears that text and asks the hook for the new hour.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SegmentedControl } from "@/ui/segmented-control";
import { LoadingSkeleton } from "@/ui/skeleton";
import { Text } from "@/ui/text";
import { TitledSurface } from "@/ui/titled-surface";
import { useReviewReminder } from "../use-review-reminder";

/**
 * Turning the reminder on starts at this hour, which is also one of the choices below, so that a
 * segment is selected right away.
 */
const firstHour = 20;
/**
 * Values are texts for the segmented control and become numbers again on change: 9 has the value
 * "9" and the label "09:00".
 */
const hours = [9, 18, 20, 21].map((hour) => ({
  value: String(hour),
  label: `${String(hour).padStart(2, "0")}:00`,
}));

/** The daily reminder of this device. */
export function ReminderSection() {
  const kit = useMobileStyles();
  const reminder = useReviewReminder();
  const { hour, isLoading, isSaving, loadError } = reminder;
  const [message, setMessage] = useState<string>();
  // A failed load leaves it unknown whether a reminder exists, so changes wait for a successful
  // retry.
  const disabled = isSaving || loadError;

  // The caller supplies the text for a failure, as turning on and changing the hour fail with
  // different words. Null as the next hour turns the reminder off.
  function change(next: number | null, failure: string) {
    if (disabled) return;
    setMessage(undefined);
    // The hook passes the rejection on, so it has to be caught here.
    reminder.updateHour(next).catch(() => setMessage(failure));
  }
  if (isLoading)
    return (
      <TitledSurface title="提醒">
        <LoadingSkeleton label="正在读取提醒设置" layout="compact" />
      </TitledSurface>
    );
  // Compared with null because hour 0 is midnight and counts as on.
  const isOn = hour !== null;
  return (
    <TitledSurface title="提醒">
      {loadError && (
        <DataState
          title="提醒设置加载失败"
          detail="无法读取本机提醒设置，请重试。"
          onRetry={() => void reminder.refresh()}
        />
      )}
      <View style={styles.row}>
        <View style={styles.text}>
          <Text style={kit.cardTitle}>复习提醒</Text>
          <Text style={kit.meta}>
            {isOn ? `每天 ${String(hour).padStart(2, "0")}:00 提醒` : "每天提醒一次到期复习"}
          </Text>
        </View>
        <Pill
          label={isSaving ? "处理中" : isOn ? "关闭" : "开启"}
          active={isOn}
          disabled={disabled}
          onPress={() =>
            isOn
              ? change(null, "提醒时间保存失败，请重试。")
              : change(firstHour, "通知权限未开启，无法创建提醒。")
          }
        />
      </View>
      {isOn && (
        <SegmentedControl
          label="复习提醒"
          options={hours}
          value={String(hour)}
          disabled={disabled}
          onChange={(value) => change(Number(value), "提醒时间保存失败，请重试。")}
        />
      )}
      {message && <AlertText>{message}</AlertText>}
    </TitledSurface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flex: 1, gap: 4 },
});
