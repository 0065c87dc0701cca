/*
 * Asks the learner to agree to what a service hands over before the authorization goes on. The
 * texts are put together once, when the module loads, and the provider picks its title, button
 * label and paragraphs from them. Agreeing and closing are both left to the callbacks of the
 * parent; the only state kept here is whether the privacy policy failed to open.
 */
import { useState } from "react";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { supportMailbox, webSiteOrigin } from "@/platform/build-settings";
import { openAddress } from "@/platform/open-address";
import { AlertText } from "@/ui/alert-text";
import { ConfirmationDialog } from "@/ui/confirmation-dialog";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import type { ConsentProvider } from "./connection-records";

type ConnectorConsentDialogProps = {
  provider: ConsentProvider;
  onClose: () => void;
  onConfirm: () => void;
};

const baidu = [
  "Brimvex 会保存网盘账号标识和授权凭据。目录浏览时读取当前目录的文件名和路径。分类浏览及从根目录搜索可覆盖所有子目录。确认导入后才读取所选文件的内容。",
  "用 Zav 浏览或搜索网盘时，相关文件列表可能发送给当前或备用 AI 模型服务商，并保存在对话中。导入内容可能交由配置的转写或 AI 服务处理。",
  fillCopy(
    "在三方授权设置或百度账号中解除授权可停止后续访问。你可以删除已导入的资料和 Zav 对话。对话会保留到你删除对话或注销账号。有关后台数据删除，请联系 {mailbox}。",
    { mailbox: supportMailbox },
  ),
];

/**
 * Both Google services share the middle paragraph about storage and AI providers. Only what Zav
 * may do and how to leave differ, so a change to the shared text shows in both dialogs.
 */
const google = (uses: string, leaving: string) => [
  uses,
  "Brimvex 会保存此连接所需的凭据。为完成你的请求，Zav 会将相关 Google 数据发送给你所选或备用的 AI 模型服务商。相关内容和工具结果可能保存在 Zav 对话中。",
  leaving,
];

const gmail = google(
  "在你提出请求时，Zav 可以搜索 Gmail、读取邮件详情和正文、创建草稿，以及向你指定的收件人发送邮件。",
  "你可以断开 Gmail 以停止后续访问，也可在 Zav 对话列表中删除相关对话。",
);

const googleDrive = google(
  "Google 会授予对所连接账号可访问的 Drive 文件的权限。在你提出请求时，Zav 可以搜索和读取文件详情及内容、创建新文件，或修改你指定的文件。",
  "你可以断开 Google Drive 以停止后续访问，也可在 Zav 对话列表中删除相关对话。",
);

const agreeToGoogle = "我同意，继续前往 Google";

/**
 * The record type demands an entry for each consent provider: one added to that list does not
 * compile until its texts are here.
 */
const consents: Record<ConsentProvider, { title: string; confirm: string; paragraphs: string[] }> = {
  baidu_netdisk: {
    title: "百度网盘授权与数据使用",
    confirm: "我同意，继续前往百度",
    paragraphs: baidu,
  },
  gmail: {
    title: "同意 Zav 使用 Gmail 数据吗？",
    confirm: agreeToGoogle,
    paragraphs: gmail,
  },
  google_drive: {
    title: "同意 Zav 使用 Google Drive 数据吗？",
    confirm: agreeToGoogle,
    paragraphs: googleDrive,
  },
};

/** Tells what a service hands over, before the learner goes there to allow it. */
export function ConnectorConsentDialog({ provider, onClose, onConfirm }: ConnectorConsentDialogProps) {
  const language = useInterfaceLanguage();
  const [failed, setFailed] = useState(false);
  const { title, confirm, paragraphs } = consents[provider];
  // The old alert goes away before a new try. A language such as "zh-Hans" opens the Chinese page,
  // any other the default one.
  function openPolicy() {
    setFailed(false);
    const page = language.startsWith("zh") ? "/zh/privacy/" : "/privacy/";
    openAddress(webSiteOrigin + page).catch(() => setFailed(true));
  }
  // Paragraphs are keyed by their own text, so no two of one provider may be alike.
  return (
    <ConfirmationDialog
      title={title}
      pending={false}
      confirmLabel={confirm}
      onClose={onClose}
      onConfirm={onConfirm}
    >
      {paragraphs.map((paragraph) => (
        <Text key={paragraph} size="sm">
          {paragraph}
        </Text>
      ))}
      <Pill label="查看 Brimvex 隐私政策" onPress={openPolicy} />
      {failed && <AlertText>无法打开隐私政策，请重试。</AlertText>}
    </ConfirmationDialog>
  );
}
