import { type BaiduFile, type BaiduImportResult, baiduSelectionLimit } from "./drive-files";

export const driveViews = [
  { value: "folders", label: "文件夹", search: "搜索网盘文件" },
  { value: "documents", label: "文档", search: "搜索网盘中的文档" },
  { value: "books", label: "书籍", search: "搜索网盘中的书籍" },
  { value: "audio", label: "音频", search: "搜索网盘中的音频" },
  { value: "video", label: "视频", search: "搜索网盘中的视频" },
] as const;
export type DriveView = (typeof driveViews)[number]["value"];

/** Where the learner is in the drive, and what is chosen there. */
export type BaiduBrowserState = {
  view: DriveView;
  dir: string;
  /** What is typed, as against the search in force. */
  draft: string;
  search: string;
  /** In the order in which they were chosen. */
  selectedIds: readonly BaiduFile["fsId"][];
  categoriesAvailable: boolean;
  /** The connection that all this belongs to. */
  scope: string;
};

export const startBrowsing = (scope: string, categoriesAvailable = false): BaiduBrowserState => ({
  view: "folders",
  dir: "/",
  draft: "",
  search: "",
  selectedIds: [],
  categoriesAvailable,
  scope,
});

/** Another account, or a server that knows no categories, begins anew. The same state when all is well. */
export function settleBrowser(
  state: BaiduBrowserState,
  scope: string,
  supportsCategories: boolean | undefined,
): BaiduBrowserState {
  if (state.scope !== scope || (state.view !== "folders" && supportsCategories === false)) {
    return startBrowsing(scope);
  }
  if (supportsCategories === undefined || supportsCategories === state.categoriesAvailable) return state;
  return { ...state, categoriesAvailable: supportsCategories };
}

export const showView = (state: BaiduBrowserState, view: DriveView): BaiduBrowserState => ({
  ...startBrowsing(state.scope, state.categoriesAvailable),
  view,
});

export const openFolder = (state: BaiduBrowserState, dir: string): BaiduBrowserState => ({
  ...startBrowsing(state.scope, state.categoriesAvailable),
  dir,
});

export const searchDrive = (state: BaiduBrowserState): BaiduBrowserState => ({
  ...state,
  search: state.draft.trim(),
  selectedIds: [],
});

export function toggleFile(state: BaiduBrowserState, fsId: BaiduFile["fsId"]): BaiduBrowserState {
  const { selectedIds } = state;
  if (selectedIds.includes(fsId)) {
    return { ...state, selectedIds: selectedIds.filter((id) => id !== fsId) };
  }
  return selectedIds.length < baiduSelectionLimit ? { ...state, selectedIds: [...selectedIds, fsId] } : state;
}

/** After an import only the files that were refused stay chosen. */
export const keepRefused = (
  state: BaiduBrowserState,
  scope: string,
  results: readonly BaiduImportResult[],
): BaiduBrowserState =>
  state.scope === scope
    ? {
        ...state,
        selectedIds: results.filter((result) => !result.success && !result.unknown).map(({ fsId }) => fsId),
      }
    : state;

export const parentDirectory = (path: string) => path.replace(/\/+$/, "").replace(/\/[^/]*$/, "") || "/";
