/*
 * Shows one call of a drive search or listing and lets the learner import files from its result.
 * The tool's output decides the upper part: a page of files, a request to authorize again, or a
 * note. Selection and import state live in useCardImport, called once at the top and passed down,
 * so the file rows, the import button and the progress below agree. Folders and further pages are
 * not fetched here; they are asked for as follow-up messages in the conversation.
 */
import { useRouter } from "expo-router";
import { View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { failureText } from "@/server/transport/failure-text";
import { AlertText } from "@/ui/alert-text";
import { Pill } from "@/ui/pill";
import { mobileZavDestination } from "../markdown/zav-links";
import { ZAV_BAIDU_IMPORT_LIMIT, type ZavBaiduFile } from "../records/tool-baidu";
import { isUnderWay } from "./card-imports";
import { useFollowUpText } from "./follow-up-prompts";
import { shortName } from "./outside-name";
import {
  ManageConnections,
  ToolActions,
  ToolNote,
  ToolResult,
  ToolSurface,
  type ZavToolCardProps,
} from "./tool-card-parts";
import { readToolOutput } from "./tool-outputs";
import { type DriveResult, useCardImport } from "./use-card-import";

type CardImport = ReturnType<typeof useCardImport>;

/** Files of the learner's drive, which can be imported from here and followed to their end. */
export function ZavBaiduToolCard({
  part,
  streaming,
  messageId,
  onFollowUp,
}: Omit<ZavToolCardProps, "onSession" | "onNotionAction">) {
  const copy = useZavCopy();
  const output = readToolOutput<"searchBaiduNetdiskFiles">(part);
  // Three cases remain apart below: a success has a result, another status has only an output and
  // asks for authorization, and no output means still searching or failed, told apart by
  // streaming.
  const result = output?.status === "success" ? output : undefined;
  // Message and tool call together name this card, and it is under this name that the server keeps
  // its imports.
  const card = { messageId, toolCallId: part.toolCallId };
  // Called whatever the output is, since hooks must run in the same order at each render. Imports
  // is likewise drawn outside the branches, so earlier imports stay visible without a usable
  // result.
  const cardImport = useCardImport({ card, result, streaming });
  return (
    <ToolSurface title={copy("百度网盘")}>
      {result ? (
        <DrivePage result={result} cardImport={cardImport} onFollowUp={onFollowUp} />
      ) : output ? (
        <>
          <ToolNote text="需要重新授权。" />
          <ManageConnections />
        </>
      ) : (
        <ToolNote text={streaming ? "正在搜索…" : "搜索未完成或结果无效，请重试。"} />
      )}
      <Imports cardImport={cardImport} />
    </ToolSurface>
  );
}

type DrivePageProps = {
  result: DriveResult;
  cardImport: CardImport;
  /**
   * Undefined while the reply is being written; the buttons that need it are then disabled.
   */
  onFollowUp: ZavToolCardProps["onFollowUp"];
};

function DrivePage({ result, cardImport, onFollowUp }: DrivePageProps) {
  const copy = useZavCopy();
  const textOf = useFollowUpText();
  // The presence of directories marks a folder listing, even when the list is empty; without it
  // the result is a search.
  const { accountId, query, dir, page, directories } = result;
  const { files, count, locked } = cardImport;
  // The account id goes along so that the follow-up names the same drive account as this page.
  const browse = (place: string, at: number) =>
    onFollowUp?.(textOf("browseDrive", { dir: place, accountId, page: String(at) }));
  // A listing turns its page by folder, a search by its query within the folder. From page 2
  // either asks for page 3, while opening a folder begins at page 1.
  const turnPage = () =>
    directories
      ? browse(dir, page + 1)
      : onFollowUp?.(textOf("searchDrive", { query, dir, accountId, page: String(page + 1) }));
  return (
    <>
      <ToolNote
        text={
          directories
            ? fillCopy("目录 {dir} · 第 {page} 页", { dir, page })
            : fillCopy("查询 {query} · 第 {page} 页", { query, page })
        }
      />
      {directories && directories.length > 0 && (
        <ToolActions>
          {directories.map(({ path, name }) => (
            <Pill
              key={path}
              label={fillCopy("打开目录 {name}", { name: shortName(name) })}
              disabled={!onFollowUp}
              onPress={() => browse(path, 1)}
            />
          ))}
        </ToolActions>
      )}
      {files.length === 0 && <ToolNote text="没有可导入文件。" />}
      {files.map((file) => (
        <DriveFile key={file.fsId} file={file} cardImport={cardImport} />
      ))}
      <Pill
        label={fillCopy("导入所选 {count} 个文件", { count })}
        disabled={locked || count === 0}
        onPress={cardImport.start}
      />
      {!cardImport.hasCredits && <ToolNote text="积分服务暂不可用，不能导入。" />}
      {(result.hasMore || result.files.length > files.length) && (
        <Pill label={copy("下一页", "Next page")} disabled={!onFollowUp} onPress={turnPage} />
      )}
    </>
  );
}

type DriveFileProps = { file: ZavBaiduFile; cardImport: CardImport };

function DriveFile({ file, cardImport: { stateOf, count, locked, toggle } }: DriveFileProps) {
  const language = useInterfaceLanguage();
  const { fsId, serverFilename: name, path, fileType, size } = file;
  const state = stateOf(file);
  const isSelected = state === "selected";
  // Bytes are divided twice by 1024, so 5,242,880 bytes come out as 5 MB.
  const megabytes = numberText(size / 1024 / 1024, language, 1);
  // An imported or unsupported file gets a note in place of the button, so it cannot be selected
  // here. At the limit only unselected files are disabled: a selected one can still be dropped to
  // make room, unless the card is locked.
  return (
    <View style={{ gap: 4 }}>
      <ToolResult title={name} detail={[path, fileType.toUpperCase(), `${megabytes} MB`].join(" · ")} />
      {state === "imported" ? (
        <ToolNote text="已提交导入，请查看进度" />
      ) : state === "unsupported" ? (
        <ToolNote text="移动端暂不支持导入 PDF。" />
      ) : (
        <Pill
          label={fillCopy(isSelected ? "取消选择 {name}" : "选择 {name}", { name: shortName(name) })}
          active={isSelected}
          disabled={locked || (!isSelected && count >= ZAV_BAIDU_IMPORT_LIMIT)}
          onPress={() => toggle(fsId)}
        />
      )}
    </View>
  );
}

/** What has become of the card's imports. */
function Imports({
  cardImport: { imports, receipts, failure, failedFiles, hasRecords },
}: {
  cardImport: CardImport;
}) {
  const router = useRouter();
  // Messages of refused files are reduced to distinct ones, which also makes them fit as keys. The
  // button to check again appears after a failed read, or when a request has been pending for two
  // minutes by the time of the last read; polling no longer waits for such a request.
  return (
    <>
      {failure && <AlertText>{failureText(failure, "操作失败，请重试。")}</AlertText>}
      {/* Files are mostly refused for one reason, which would stand there ten times. */}
      {[...new Set(failedFiles.map(({ message }) => message))].map((message) => (
        <AlertText key={message}>{message}</AlertText>
      ))}
      {imports.error && <AlertText>{failureText(imports.error)}</AlertText>}
      {(imports.error || receipts.isOverdue) && (
        <Pill label="重新检查导入状态" disabled={imports.isFetching} onPress={() => void imports.refetch()} />
      )}
      {receipts.isUnknown && <ToolNote text="导入结果未确认，请检查导入进度后再操作。" />}
      {imports.data?.rows.map((row) => {
        // Without an address, or with one that gives no destination in the app, the row shows a
        // note instead of a button. Queued and processing rows count as under way.
        const destination = row.href ? mobileZavDestination(row.href) : undefined;
        return (
          <View key={row.id} style={{ gap: 4 }}>
            <ToolResult title={row.title} />
            {destination ? (
              <Pill
                label={fillCopy("打开材料 {title}", { title: shortName(row.title) })}
                onPress={() => router.push(destination)}
              />
            ) : (
              <ToolNote text={isUnderWay(row) ? "正在处理…" : "处理失败，请查看导入进度。"} />
            )}
          </View>
        );
      })}
      {hasRecords && (
        <>
          <ToolNote text="导入记录已保存，可查看进度与报价。" />
          <Pill label="查看导入进度" onPress={() => router.navigate("/import")} />
        </>
      )}
    </>
  );
}
