/*
 * Puts the ways to import on one page: links of two kinds, a file from the device and files from
 * the drive. One `SubmissionLock` is handed to them all, so that while one source submits the
 * others wait. The page itself holds the link drafts and the local file import; a share arrives
 * through `useIncomingShare`, brings its tab to the front and ends up in one or the other. Tasks
 * and credit rates are queried here and passed down.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import CircleHelp from "lucide-react-native/icons/circle-question-mark";
import { useEffect, useState } from "react";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { isolatedText } from "@/model/isolated-text";
import { pickFile } from "@/platform/pick-file";
import { deletePickedCopy } from "@/platform/picked-copies";
import { useStore } from "@/platform/use-store";
import { useOnboardingPending } from "@/preferences/use-onboarding-pending";
import { flattenMobilePages } from "@/server/cache/paging";
import { useMobileCreditRates } from "@/server/credits/queries";
import { useUserId } from "@/server/session/use-user-id";
import { AlertText } from "@/ui/alert-text";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { Page } from "@/ui/page";
import { Pill } from "@/ui/pill";
import { SegmentedTabList } from "@/ui/segmented-control";
import { Tabs, TabsContent } from "@/ui/tabs";
import { Text } from "@/ui/text";
import { useLeaveGuard } from "@/ui/use-leave-guard";
import { ImportHelp } from "./components/import-help";
import { MobileImportCreditPanel } from "./components/import-quotes";
import { ImportTaskList } from "./components/import-task-list";
import { LinkImport } from "./components/link-import";
import { LocalImport } from "./components/local-import";
import { DriveSection } from "./drive/components/drive-section";
import { importFailureText } from "./import-failure-text";
import { useCreateBilibiliImportMutation, useCreateYoutubeImportMutation } from "./queries";
import type { SharedImport } from "./share-intake";
import { SubmissionLock } from "./submission-lock";
import { useMobileImportTasksQuery } from "./tasks/queries";
import { useIncomingShare } from "./use-incoming-share";
import { useLocalFileImport } from "./use-local-file-import";

const runningUpload = {
  title: "上传尚未完成",
  message: "离开会中断尚未完成的文件上传；已提交的任务继续在服务器处理。",
  stay: "继续等待",
};
const runningDriveImport = {
  title: "导入尚未完成",
  message: "离开后，还没有提交的文件不会导入；已提交的任务继续在服务器处理。",
  stay: "继续等待",
};

/**
 * The values are used beyond the tabs: `waits` compares them with the source that holds the lock,
 * and `showShare` puts the kind of a share straight into `source`. A value renamed here has to
 * change there too.
 */
const sources = [
  { value: "youtube", label: "YouTube" },
  { value: "bilibili", label: "Bilibili" },
  { value: "local", label: "本地上传" },
  { value: "baidu", label: "百度网盘" },
];

/** Where a learner brings in material of their own. Another account starts it afresh. */
export function ImportScreen() {
  const userId = useUserId();
  // React mounts a component anew when its key changes, which drops the drafts, the lock and the
  // chosen file together.
  return <AccountImportScreen key={userId} userId={userId} />;
}

function AccountImportScreen({ userId }: { userId: string | undefined }) {
  const router = useRouter();
  const copy = useZavCopy();
  const { shareNonce } = useLocalSearchParams<{ shareNonce?: string }>();
  const [source, setSource] = useState("youtube");
  // Kept above the tabs, so a draft outlives the switch to another tab.
  const [links, setLinks] = useState({ youtube: "", bilibili: "" });
  const [shareMessage, setShareMessage] = useState("");
  const [helpOpen, setHelpOpen] = useState(false);
  // The initialiser runs once per mount, so all sources share one lock. A new lock on each render
  // would let two imports run side by side.
  const [lock] = useState(() => new SubmissionLock());
  const tasks = useMobileImportTasksQuery();
  const rates = useMobileCreditRates();
  const youtube = useCreateYoutubeImportMutation();
  const bilibili = useCreateBilibiliImportMutation();
  const { files, state } = useLocalFileImport(userId ?? "", lock, tasks.refetch);
  const running = useStore(lock);
  // The lock's state names the source that is submitting. While `youtube` runs, the `bilibili` tab
  // waits, but the `youtube` tab does not count as waiting for itself.
  const waits = running !== undefined && running !== source;
  const importsFromDrive = running === "baidu";
  // A link being submitted does not arm the guard. `abort` concerns the local upload alone and
  // does nothing when none is running.
  useLeaveGuard(
    state.uploading || importsFromDrive,
    importsFromDrive ? runningDriveImport : runningUpload,
    () => files.abort(),
  );

  const listed = flattenMobilePages(tasks.data?.pages);
  const signedIn = userId !== undefined;
  // Without loaded rates `mode` is undefined and this is false, so imports stay disabled until the
  // credit mode is known.
  const enabled = signedIn && rates.data?.mode === "credits";
  // The setup replaces this page, and what it had taken in would be gone.
  const stays = useOnboardingPending(signedIn) === false;
  const { uploading, receiptRead, uncertain } = state;

  function showShare(kind: SharedImport["kind"]) {
    setShareMessage("");
    setSource(kind);
  }
  // A link replaces the draft of its own kind and leaves the other alone. A file goes to `adopt`,
  // which throws when the file cannot be imported.
  function receive(shared: SharedImport) {
    // A link may have been shared while the file was copied. It stays in sight.
    if (shared.kind === "local") return files.adopt(shared.file, shared.staging);
    showShare(shared.kind);
    setLinks({ ...links, [shared.kind]: shared.url });
  }
  // A share is taken only when the page can keep it: the account is known, the setup is not in the
  // way, the stored receipt has been read, and no upload is running or unsettled.
  useIncomingShare({
    nonce: shareNonce,
    ready: signedIn && stays && receiptRead && !uploading && !uncertain,
    // The local tab comes to the front before the copy is there, so the wait is visible. The
    // returned object tells whether a later choice has overtaken this copy, and ends the wait.
    onCopy: () => {
      showShare("local");
      return files.awaitCopy();
    },
    onReceive: receive,
    onRefuse: (error) => setShareMessage(importFailureText(error, "无法读取分享内容。")),
  });

  // An earlier upload has to be settled before the share is taken, and only this tab says so.
  const shareWaits = shareNonce !== undefined && uncertain !== null;
  // Depends on the flag alone, so a learner who then opens another tab is not pulled back by the
  // next render.
  useEffect(() => {
    if (shareWaits) setSource("local");
  }, [shareWaits]);

  // When the picker returns nothing, the earlier choice stays. The picked copy may go only after
  // `choose` has settled, because that takes its own copy from it; `finally` deletes it after a
  // refusal too, and still passes the error on.
  async function chooseFile() {
    try {
      const file = await pickFile();
      if (file) await files.choose(file).finally(() => deletePickedCopy(file.uri));
    } catch (error) {
      files.refuseChoice(error);
    }
  }

  // A plain function, not a component: a component type created on each render would be mounted
  // anew and lose its state. `onSubmitted` empties the draft only if it is still the one sent, so
  // with `a` submitted and `b` shared meanwhile, `b` stays.
  const linkImport = (kind: keyof typeof links) => (
    <LinkImport
      source={kind}
      draft={links[kind]}
      onDraftChange={(draft) => setLinks((current) => ({ ...current, [kind]: draft }))}
      onSubmitted={(draft) =>
        setLinks((current) => (current[kind] === draft ? { ...current, [kind]: "" } : current))
      }
      creation={kind === "youtube" ? youtube : bilibili}
      enabled={enabled && !waits}
      lock={lock}
      tasks={listed}
      refreshTasks={tasks.refetch}
    />
  );
  // Failed rates show an error only when there are none at hand; after a failed refetch the last
  // ones remain in use.
  return (
    <Page>
      <Header
        title="导入"
        backLabel="返回我的"
        onBack={() => router.dismissTo("/(tabs)/mine")}
        action={<IconButton Icon={CircleHelp} label="导入说明" onPress={() => setHelpOpen(true)} />}
      />
      <Tabs value={source} onValueChange={setSource} style={{ gap: 16 }}>
        <SegmentedTabList label="导入来源" options={sources} value={source} />
        {shareMessage !== "" && <AlertText>{shareMessage}</AlertText>}
        {/* A shared link may have brought its own tab to the front meanwhile. */}
        {source !== "local" && state.file && state.failure !== undefined && !uncertain && (
          <AlertText localize={false}>
            {`${isolatedText(state.file.name)} · ${copy("本地上传失败，请重试。")}`}
          </AlertText>
        )}
        {waits && (
          <Text accessibilityLiveRegion="polite" size="sm" tone="muted">
            另一项导入正在提交，请等它完成。
          </Text>
        )}
        <Pill label="手动创建媒体" onPress={() => router.navigate("/create-media")} />
        {rates.isError && !rates.data && (
          <DataState
            title="积分信息加载失败"
            detail="请检查网络后重试。"
            onRetry={() => void rates.refetch()}
          />
        )}
        <TabsContent value="youtube">{linkImport("youtube")}</TabsContent>
        <TabsContent value="bilibili">{linkImport("bilibili")}</TabsContent>
        <TabsContent value="local">
          <LocalImport
            files={files}
            state={state}
            enabled={enabled && !waits}
            tasks={listed}
            onChoose={() => void chooseFile()}
          />
        </TabsContent>
        {/* Stays, because an import from the drive goes on while another tab shows. */}
        <TabsContent forceMount value="baidu" style={source !== "baidu" && { display: "none" }}>
          {signedIn && (
            <DriveSection
              userId={userId}
              shown={source === "baidu"}
              enabled={enabled}
              waits={waits}
              paused={rates.data?.mode === "paused"}
              lock={lock}
              refreshTasks={tasks.refetch}
            />
          )}
        </TabsContent>
      </Tabs>
      {rates.data && <MobileImportCreditPanel paused={rates.data.mode !== "credits"} />}
      <ImportTaskList tasks={tasks} />
      {helpOpen && <ImportHelp onClose={() => setHelpOpen(false)} />}
    </Page>
  );
}
