/*
 * Lays out the kit's buttons, fields, links and dialogs, and writes down what was pressed.
 * Handlers put a short word into `last`, which is printed under the test id "last", so a test can
 * read there which handler ran. A second state, `open`, decides which dialog or sheet is mounted.
 * Alerts take another way: they are requested through `showAlert` and need no state here.
 */
import Bell from "lucide-react-native/icons/bell";
import Heart from "lucide-react-native/icons/heart";
import { useState } from "react";
import { View } from "react-native";
import { showAlert } from "@/platform/alerts";
import { Badge } from "@/ui/badge";
import { Button, ButtonText, PrimaryButton } from "@/ui/button";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { Header, SectionHeader } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { Input } from "@/ui/input";
import { MaterialSheet } from "@/ui/material-sheet";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SettingsLink } from "@/ui/settings-link";
import { SettingsButton, SettingsSwitch } from "@/ui/settings-row";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";

const row = { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 } as const;
/**
 * Used both as the button's variant and as the word it reports, so a press on the outline button
 * leaves "outline" in `last`.
 */
const variants = ["default", "secondary", "outline", "ghost"] as const;
/**
 * Drawn twice, once plain and once active and disabled, which gives twelve icon buttons without a
 * handler.
 */
const iconVariants = ["header", "card", "plain", "inline", "player", "main"] as const;
/**
 * "default" is also among the variants. The React keys do not clash, because each `map` returns an
 * array of its own.
 */
const sizes = ["sm", "default", "lg"] as const;

/** The buttons, fields and dialogs of the kit, for browser tests and for the eye. */
export default function Controls() {
  // For the places where a colour is passed by hand: the heart in a pill and the ground of the
  // tall input.
  const { colors } = useThemeColors();
  // One value instead of four flags, so two dialogs cannot be open together. "pending" shows the
  // same confirmation as "dialog" in its waiting state, and "tall sheet" the same sheet as "sheet"
  // but scrollable.
  const [open, setOpen] = useState<"dialog" | "pending" | "sheet" | "tall sheet" | null>(null);
  // A press replaces the text, while closing and what follows it add to it. That keeps the order
  // of events readable.
  const [last, setLast] = useState("");
  // The confirmation calls this for closing and for confirming alike, so `last` does not tell the
  // two apart. The sheet calls it through `onClose`.
  const close = () => {
    // Unmounts the dialog or sheet, as null matches neither condition below.
    setOpen(null);
    // Adds to the text from before instead of the one seen at render, so no event is lost when
    // several updates fall together. After "bell" one close gives "bell closed" and a second call
    // would give "bell closed closed". The sheet's main button adds " followed" in the same way,
    // so the text shows whether closing or the follow-up came first.
    setLast((before) => `${before} closed`);
  };
  // In the first alert only "Delete" has a handler, so "Cancel" leaves `last` as it was. The
  // second alert passes an empty list of buttons.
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
        {sizes.map((size) => (
          <Button key={size} size={size} disabled>
            <ButtonText>保存中…</ButtonText>
          </Button>
        ))}
      </View>
      <PrimaryButton onPress={() => setLast("primary")}>继续</PrimaryButton>
      <PrimaryButton disabled>继续</PrimaryButton>
      <View style={row}>
        <Pill label="视频" active onPress={() => setLast("pill")} />
        <Pill label="音频" onPress={() => setLast("pill")} />
        <Pill label="阅读" disabled onPress={() => setLast("pill")} />
        <Pill label="新加入" icon={<Heart size={13} color={colors.mutedForeground} />} />
        {(["default", "secondary", "outline"] as const).map((variant) => (
          <Badge key={variant} variant={variant}>
            <Text localize={false} size="xs">
              120
            </Text>
          </Badge>
        ))}
      </View>
      <Input placeholder="搜索" />
      <Input
        placeholder="编辑"
        multiline
        style={{ height: 96, borderColor: "transparent", backgroundColor: colors.secondary }}
      />
      <SettingsLink href="/history" title="Zav 设置" detail="管理记忆" icon={<ZavIcon size={28} />} />
      <SettingsLink href="/history" title="界面语言" value="英语" />
      <SettingsButton title="退出登录" destructive onPress={() => setLast("row")} />
      <View style={row}>
        {iconVariants.map((variant) => (
          <IconButton key={variant} variant={variant} Icon={Heart} label="收藏" />
        ))}
        {iconVariants.map((variant) => (
          <IconButton key={variant} variant={variant} Icon={Heart} label="取消收藏" active disabled />
        ))}
      </View>
      <Surface emphasis>
        <Text>正在从 Brimvex 同步你的进度。</Text>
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
        <Pill label="完成" onPress={() => showAlert({ title: "It is done.", buttons: [] })} />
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
              <SettingsButton plain chevron title="继续" onPress={() => dismiss()} />
              <SettingsSwitch plain title="复习提醒" value onValueChange={() => {}} />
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
