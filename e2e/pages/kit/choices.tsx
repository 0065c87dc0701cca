/*
 * Shows the kit's controls for choosing a value, with several of them bound to the same state. A
 * press on the first group also moves the locked group and the tabs, because all three read one
 * value; the switches and the checkbox share another in the same way. The language options are the
 * exception: they write to the i18n provider, so a choice there reaches beyond this page.
 */
import { useState } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/i18n-provider";
import { Checkbox } from "@/ui/checkbox";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { ProgressBar } from "@/ui/progress-bar";
import { SegmentedControl, SegmentedTabList } from "@/ui/segmented-control";
import { Slider } from "@/ui/slider";
import { Surface } from "@/ui/surface";
import { Switch } from "@/ui/switch";
import { Tabs, TabsContent } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { AppLanguageOptions } from "../../../src/ui/app-language-options";

/**
 * Without `as const` the values would widen to string, which the style types do not accept.
 */
const row = { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 } as const;
/**
 * The label serves as the value too, so "视频" becomes { value: "视频", label: "视频" }. Labels within
 * one list must differ, as the tab contents use the value as their key.
 */
const toOptions = (labels: string[]) => labels.map((label) => ({ value: label, label }));
const kinds = toOptions(["视频", "音频", "阅读"]);
/**
 * Labels of unequal length, to see how a group shares out its width.
 */
const longLabels = toOptions(["复习提醒", "继续", "未命名合集", "学习中"]);

/** Everything that holds a value: groups, switches and scales, also where they are locked. */
export default function Choices() {
  const { language, setLanguage } = useI18n();
  // Has to be a value from `kinds`, or none of the tab contents would match it.
  const [kind, setKind] = useState("视频");
  const [long, setLong] = useState("未命名合集");
  const [on, setOn] = useState(true);
  // The slider writes here while it moves and once more when it is let go. The start value 1 lies
  // five steps of 0.1 above the minimum of 0.5.
  const [speed, setSpeed] = useState(1);
  // Of the three progress values only 40 lies within 0 to 100; -5 and 140 show what the bar does
  // beyond either end.
  return (
    <Page>
      <Header title="管理" />
      <SegmentedControl label="等级" options={kinds} value={kind} onChange={setKind} />
      <SegmentedControl label="管理" options={longLabels} value={long} onChange={setLong} />
      <SegmentedControl label="等级" options={kinds} value={kind} onChange={setKind} disabled />
      <Tabs value={kind} onValueChange={setKind}>
        <SegmentedTabList label="等级" options={kinds} value={kind} variant="underline" />
        {kinds.map(({ value, label }) => (
          <TabsContent key={value} value={value} style={{ paddingTop: 12 }}>
            <Text>{label}</Text>
          </TabsContent>
        ))}
      </Tabs>
      <Surface>
        <View style={{ ...row, justifyContent: "space-between" }}>
          <Text>复习提醒</Text>
          <Switch accessibilityLabel="Reminder" value={on} onValueChange={setOn} />
          <Switch accessibilityLabel="Locked reminder" value={on} disabled />
        </View>
        <Checkbox value="tag" isChecked={on} onChange={setOn} style={row}>
          <Text localize={false}>{on ? "✓" : "○"}</Text>
          <Text>已掌握</Text>
        </Checkbox>
        <View style={{ flexDirection: "row" }}>
          <Slider
            label="进度"
            minimum={0.5}
            maximum={2}
            step={0.1}
            value={speed}
            onValueChange={setSpeed}
            onSlidingComplete={setSpeed}
          />
        </View>
        {[-5, 40, 140].map((value) => (
          <ProgressBar key={value} value={value} />
        ))}
      </Surface>
      <Surface>
        <AppLanguageOptions language={language} onChange={setLanguage} />
        <AppLanguageOptions language={language} onChange={setLanguage} layout="list" />
      </Surface>
    </Page>
  );
}
