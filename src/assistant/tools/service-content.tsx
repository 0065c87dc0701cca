import { type ReactNode, useState } from "react";
import { View } from "react-native";
import { openAddress } from "@/platform/open-address";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { ToolActions, ToolResult } from "./tool-card-parts";

type ExternalLinkProps = {
  title: string;
  url?: string;
  detail?: string;
  /** What else can be done with it. */
  children?: ReactNode;
};

/** A page, mail or file of a service, and the way there. */
export function ExternalLink({ title, url = "", detail, children }: ExternalLinkProps) {
  const [failed, setFailed] = useState(false);
  const open = () => openAddress(url).catch(() => setFailed(true));
  return (
    <View style={{ gap: 6 }}>
      <ToolResult title={title} detail={detail} />
      <ToolActions>
        {/^https:\/\//i.test(url) && <Pill label="在服务中查看" onPress={() => void open()} />}
        {children}
      </ToolActions>
      {failed && <AlertText>无法打开链接，请重试。</AlertText>}
    </View>
  );
}

/** What was read in a service. It can be long, so it opens on request. */
export function ContentPreview({ text }: { text: string }) {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Pill label={open ? "收起内容" : "预览内容"} aria-expanded={open} onPress={() => setOpen(!open)} />
      {open && (
        <Text selectable size="sm" localize={false}>
          {text}
        </Text>
      )}
    </>
  );
}
