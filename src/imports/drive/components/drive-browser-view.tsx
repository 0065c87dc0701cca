/*
 * Draws the drive as views, a path, a search field and a list of rows, and sends the chosen files
 * off for import. Each tap on these computes a new browser state with a helper from
 * `drive-browser` and hands it to `change`, while the listing supplies the rows. The import runs
 * inside the shared lock, and its results flow back into the selection and to the row of each
 * file.
 */
import { StyleSheet, View } from "react-native";
import { CreditReason } from "@/account/credit-reason";
import { fillCopy } from "@/i18n/fill-copy";
import { isForCredits, useIsExplainedByCredits } from "@/server/credits/use-is-explained-by-credits";
import { AlertText } from "@/ui/alert-text";
import { PrimaryButton } from "@/ui/button";
import { DataState } from "@/ui/data-state";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { LoadMore } from "@/ui/load-more";
import { hasListFailed } from "@/ui/paged-list";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";
import type { SubmissionLock } from "../../submission-lock";
import {
  driveViews,
  keepRefused,
  openFolder,
  parentDirectory,
  searchDrive,
  showView,
  toggleFile,
} from "../drive-browser";
import { type BaiduImportResult, baiduSelectionLimit, canImport } from "../drive-files";
import type { useCreateMobileBaiduImportsMutation } from "../queries";
import type { DriveBrowserModel } from "../use-drive-browser";
import { DriveFileRow } from "./drive-file-row";

export type DriveBrowserProps = {
  /** Whether imports can be paid for now. */
  enabled: boolean;
  /**
   * Only worded here: it goes to the rows, where it picks the text shown when `enabled` is false.
   * It disables nothing by itself.
   */
  paused: boolean;
  /** Another source is submitting. */
  waits: boolean;
  lock: SubmissionLock;
  /**
   * Carries the state, the listing and `change`, which is called below both with a finished state
   * and with a function of the current one.
   */
  browser: DriveBrowserModel;
  creation: ReturnType<typeof useCreateMobileBaiduImportsMutation>;
  /** What is known of the last import, file by file. */
  results: readonly BaiduImportResult[] | undefined;
};

/** Finds files in the drive and imports the chosen ones. */
export function DriveBrowser(props: DriveBrowserProps) {
  const { browser, creation, results, enabled, paused, waits, lock } = props;
  const kit = useMobileStyles();
  const { state, change, listing } = browser;
  const { view, dir, draft, search, selectedIds, scope, categoriesAvailable } = state;
  // While this is true the views, folders, search, rows and further loading are all disabled, so
  // the learner cannot alter the selection under a running import.
  const importing = creation.isPending;
  // Before the first page arrives there is no data; the empty list lets everything below render
  // without further checks.
  const files = listing.data?.files ?? [];
  // The selection holds bare ids, so they are matched with the loaded files again before sending.
  // An id whose file has meanwhile been marked as imported drops out here. The files go out in the
  // order of the listing, not in that of choosing.
  const chosen = files.filter((file) => canImport(file) && selectedIds.includes(file.fsId));
  const inFolders = view === "folders";
  // Told once: the files after it are refused for the same reason.
  const refused = results?.find(({ unknown, failure }) => unknown && isForCredits(failure));
  // Called even when nothing was refused, with undefined, because a hook must run on every render.
  const isExplained = useIsExplainedByCredits(refused?.failure);

  // Both the wait for the server and the change to the selection happen inside the lock's run.
  const submit = () =>
    lock.run("baidu", async () => {
      const imported = await creation.mutateAsync(chosen);
      // The function form matters: the state may have moved on during the import. `scope` is the
      // one from when the import was started, so if another connection has taken over by now,
      // `keepRefused` returns its state untouched. Otherwise, of three files that succeeded, were
      // refused and ended unknown, only the refused one stays chosen.
      change((current) => keepRefused(current, scope, imported));
    });

  // Rows already loaded stay on screen when a further page fails; that error gets its own line
  // beneath them. The import button appears with the first chosen id, yet stays disabled while no
  // chosen id matches an importable file.
  return (
    <>
      {categoriesAvailable && (
        <SideBySide>
          {driveViews.map(({ value, label }) => (
            <Pill
              key={value}
              label={label}
              active={value === view}
              disabled={importing}
              onPress={() => change(showView(state, value))}
            />
          ))}
        </SideBySide>
      )}
      {inFolders && (
        <View style={styles.place}>
          <Text numberOfLines={1} style={[kit.meta, styles.fill]}>
            {fillCopy("当前目录：{dir}", { dir })}
          </Text>
          {dir !== "/" && (
            <Pill
              label="上一级"
              disabled={importing}
              onPress={() => change(openFolder(state, parentDirectory(dir)))}
            />
          )}
        </View>
      )}
      <View style={styles.place}>
        <Input
          placeholder={driveViews.find(({ value }) => value === view)?.search ?? ""}
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="search"
          editable={!importing}
          value={draft}
          onChangeText={(text) => change({ ...state, draft: text })}
          onSubmitEditing={() => change(searchDrive(state))}
          style={styles.fill}
        />
        <Pill label="搜索" disabled={importing} onPress={() => change(searchDrive(state))} />
      </View>
      {listing.isPending ? (
        <DataState loading skeleton="list" title="正在读取网盘" detail="正在加载文件列表。" />
      ) : hasListFailed(listing) ? (
        <DataState
          title="网盘文件加载失败"
          detail="授权可能已过期，请重新连接或稍后重试。"
          onRetry={() => void listing.refetch()}
        />
      ) : (
        files.length === 0 && <NoFiles hasMore={listing.hasNextPage} inFolders={inFolders} />
      )}
      {files.map((file) => (
        <DriveFileRow
          key={file.fsId}
          file={file}
          selected={selectedIds.includes(file.fsId)}
          full={selectedIds.length >= baiduSelectionLimit}
          result={results?.find(({ fsId }) => fsId === file.fsId)}
          showsFolder={!inFolders || search !== ""}
          importing={importing}
          enabled={enabled}
          paused={paused}
          onPress={() =>
            change(file.isDirectory ? openFolder(state, file.path) : toggleFile(state, file.fsId))
          }
        />
      ))}
      {listing.isFetchNextPageError && <AlertText>更多文件加载失败，请重试。</AlertText>}
      <LoadMore
        list={listing}
        more="加载更多文件"
        loading="正在加载..."
        failed="加载更多文件"
        disabled={importing}
      />
      {refused && (
        <CreditReason failure={refused.failure} isExplained={isExplained}>
          <AlertText>{refused.message}</AlertText>
        </CreditReason>
      )}
      {selectedIds.length === baiduSelectionLimit && (
        <Text size="sm">{fillCopy("已达到单次导入上限（{n} 项）。", { n: baiduSelectionLimit })}</Text>
      )}
      {selectedIds.length > 0 && (
        <PrimaryButton
          disabled={!enabled || waits || importing || chosen.length === 0}
          onPress={() => void submit()}
        >
          {importing ? "正在创建任务..." : fillCopy("导入已选 {count} 项", { count: selectedIds.length })}
        </PrimaryButton>
      )}
    </>
  );
}

/**
 * An empty list is not yet the end: as long as the listing has another page, the learner is told
 * to load on instead of changing the search.
 */
const NoFiles = ({ hasMore, inFolders }: { hasMore: boolean; inFolders: boolean }) =>
  hasMore ? (
    <DataState title="这页没有匹配文件" detail="可以继续加载后续文件。" />
  ) : (
    <DataState
      title="没有匹配文件"
      detail={inFolders ? "尝试其他关键词或返回上一级目录。" : "尝试其他关键词或分类。"}
    />
  );

const styles = StyleSheet.create({
  place: { flexDirection: "row", alignItems: "center", gap: 8 },
  fill: { flex: 1, minWidth: 0 },
});
