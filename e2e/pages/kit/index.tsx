import Bell from "lucide-react-native/icons/bell";
import Heart from "lucide-react-native/icons/heart";
import { useState } from "react";
import { View } from "react-native";
import { showAlert } from "@/platform/alerts";
import { Badge } from "@/ui/badge";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { Checkbox } from "@/ui/checkbox";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { Header, SectionHeader } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { Input } from "@/ui/input";
import { MaterialSheet } from "@/ui/material-sheet";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { ProgressBar } from "@/ui/progress-bar";
import { SegmentedControl, SegmentedTabList } from "@/ui/segmented-control";
import { Surface } from "@/ui/surface";
import { Switch } from "@/ui/switch";
import { Tabs, TabsContent } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";

const row = { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 } as const;
const variants = ["default", "secondary", "outline", "ghost"] as const;
const kinds = [
  { value: "video", label: "视频" },
  { value: "audio", label: "音频" },
  { value: "reading", label: "阅读" },
];

const longLabels = ["复习提醒", "继续", "未命名合集", "学习中"].map((label, index) => ({
  label,
  value: `${index}`,
}));

/** Every control of the kit, for browser tests and for the eye. */
export default function Controls() {
  const { colors } = useThemeColors();
  const [kind, setKind] = useState("video");
  const [on, setOn] = useState(true);
  const [open, setOpen] = useState<"dialog" | "pending" | "sheet" | "tall sheet" | null>(null);
  const [last, setLast] = useState("");
  const close = () => {
    setOpen(null);
    setLast((before) => `${before} closed`);
  };
  return (
    <Page>
      <Header
        title="界面语言"
        onBack={() => setLast("back")}
        action={<IconButton Icon={Bell} label="复习提醒" onPress={() => setLast("bell")} />}
      />
      <Text localize={false} testID="last">
        {last}
      </Text>
      <SectionHeader title="学习中" subtitle="正在从 Brimvex 同步你的进度。" href="/history" />
      <View style={row}>
        {variants.map((variant) => (
          <Button key={variant} variant={variant} onPress={() => setLast(variant)}>
            <ButtonText variant={variant}>保存</ButtonText>
          </Button>
        ))}
        <Button disabled>
          <ButtonText>保存中…</ButtonText>
        </Button>
      </View>
      <PrimaryButton onPress={() => setLast("primary")}>继续</PrimaryButton>
      <View style={row}>
        <Pill label="视频" active onPress={() => setLast("pill")} />
        <Pill label="音频" onPress={() => setLast("pill")} />
        <Pill label="阅读" disabled onPress={() => setLast("pill")} />
        <Pill label="新加入" icon={<Heart size={13} color={colors.mutedForeground} />} />
        <Badge variant="secondary">
          <Text localize={false} className="text-xs">
            120
          </Text>
        </Badge>
      </View>
      <SegmentedControl label="等级" options={kinds} value={kind} onChange={setKind} />
      <SegmentedControl label="等级" options={longLabels} value="2" onChange={() => {}} />
      <Tabs value={kind} onValueChange={setKind}>
        <SegmentedTabList label="等级" options={kinds} value={kind} variant="underline" />
        {kinds.map(({ value, label }) => (
          <TabsContent key={value} value={value} style={{ paddingTop: 12 }}>
            <Text>{label}</Text>
          </TabsContent>
        ))}
      </Tabs>
      <Input placeholder="按标题搜索页面" />
      <Input
        placeholder="编辑"
        multiline
        className="bg-secondary border-transparent"
        style={{ height: 96 }}
      />
      <Surface>
        <View style={{ ...row, justifyContent: "space-between" }}>
          <Text>复习提醒</Text>
          <Switch accessibilityLabel="Reminder" value={on} onValueChange={setOn} />
        </View>
        <Checkbox value="tag" isChecked={on} onChange={setOn} style={row}>
          <Text localize={false}>{on ? "✓" : "○"}</Text>
          <Text>已掌握</Text>
        </Checkbox>
        <ProgressBar value={40} />
      </Surface>
      <Surface emphasis>
        <Text>打开 Brimvex，巩固今天到期的词汇和句子。</Text>
      </Surface>
      <View style={row}>
        <Pill label="删除" onPress={() => setOpen("dialog")} />
        <Pill label="保存中" onPress={() => setOpen("pending")} />
        <Pill label="更多" onPress={() => setOpen("sheet")} />
        <Pill label="管理" onPress={() => setOpen("tall sheet")} />
        <Pill
          label="关闭"
          onPress={() =>
            showAlert({
              title: "Delete this?",
              message: "It cannot be taken back.",
              buttons: [
                { text: "Cancel", style: "cancel" },
                { text: "Delete", style: "destructive", onPress: () => setLast("deleted") },
              ],
            })
          }
        />
      </View>
      {(open === "dialog" || open === "pending") && (
        <ConfirmationDialog
          title="删除"
          pending={open === "pending"}
          destructive
          confirmLabel="删除"
          onClose={close}
          onConfirm={close}
        >
          <Text localize={false}>The Secret Life of Trees</Text>
        </ConfirmationDialog>
      )}
      {(open === "sheet" || open === "tall sheet") && (
        <MaterialSheet title="管理" scrollable={open === "tall sheet"} onClose={close}>
          {(dismiss) => (
            <View style={{ gap: 8, paddingHorizontal: 20 }}>
              <Input placeholder="搜索" />
              <PrimaryButton onPress={() => dismiss(() => setLast((before) => `${before} followed`))}>
                完成
              </PrimaryButton>
            </View>
          )}
        </MaterialSheet>
      )}
    </Page>
  );
}
