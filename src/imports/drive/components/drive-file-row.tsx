/*
 * Draws one entry of the drive as a single pressable row and decides whether it may be pressed.
 * The server's facts about the file, the result of the last import and the limits passed by the
 * parent are combined into that decision and into the lines that explain it. What a press does is
 * left to the parent.
 */
import { StyleSheet, View } from "react-native";
import { fillCopy, oneOf } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { Text } from "@/ui/text";
import { formatFileSize } from "../../file-size";
import { parentDirectory } from "../drive-browser";
import { type BaiduFile, type BaiduImportResult, canImport, isPdf } from "../drive-files";

type DriveFileRowProps = {
  file: BaiduFile;
  selected: boolean;
  /** No further file can be chosen. */
  full: boolean;
  /** Of the last import, if the file was part of it. */
  result: BaiduImportResult | undefined;
  /** Where the file lies is worth a line when the list is no folder. */
  showsFolder: boolean;
  /**
   * Disables folders as well, since opening one would clear the selection being imported.
   */
  importing: boolean;
  enabled: boolean;
  paused: boolean;
  onPress: () => void;
};

/** Why a file cannot be chosen, as copy. */
function hintOf(file: BaiduFile, language: string) {
  const { isDirectory, importable, size, maxImportBytes } = file;
  // Comes first, so a PDF gets this hint even when the server lists it as importable. `isPdf` is
  // false for a folder, whatever its name ends in.
  if (isPdf(file)) return "移动端暂不支持导入 PDF。";
  if (isDirectory || importable) return undefined;
  // The limit itself is still allowed: with a limit of 100 bytes, a file of 100 gets the general
  // hint and one of 101 the hint about size. A limit that is missing or zero also leads to the
  // general hint.
  if (!maxImportBytes || size <= maxImportBytes) return "文件不可导入";
  return fillCopy("超过 {size} 导入上限", { size: formatFileSize(maxImportBytes, language) });
}

/** A folder to open, or a file to choose. */
export function DriveFileRow(props: DriveFileRowProps) {
  const { file, selected, full, result, showsFolder, importing, enabled, paused, onPress } = props;
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { name, path, isDirectory, alreadyImported, resourceKind, size } = file;
  // The result of the last import counts at once, before the listing has been read again and
  // reports the same.
  const imported = alreadyImported || result?.success === true;
  // A chosen file stays pressable when the selection is full, or it could not be released again.
  // An unknown outcome blocks the file, because the server may already have begun its import; a
  // plain refusal leaves it open to another try.
  const choosable = enabled && canImport(file) && !imported && !result?.unknown && (selected || !full);
  // Folders ignore `choosable`, so the drive can still be browsed while imports are not enabled.
  const disabled = importing || (!isDirectory && !choosable);
  const hint = hintOf(file, language);
  const kind = resourceKind === "document" ? "文档" : "媒体";
  const state = isDirectory
    ? copy("文件夹", "Folder")
    : imported
      ? "已导入"
      : `${copy(oneOf(kind))} · ${copy(formatFileSize(size, language))}`;
  return (
    <PressableView
      aria-label={name}
      accessibilityHint={hint && copy(hint)}
      aria-selected={selected}
      disabled={disabled}
      onPress={onPress}
      style={styles.row}
    >
      <View style={styles.content}>
        <Text localize={false} numberOfLines={2} size="sm">
          {name}
        </Text>
        <Text style={kit.meta}>{state}</Text>
        {showsFolder && !isDirectory && (
          <Text localize={false} numberOfLines={1} style={kit.meta}>
            {parentDirectory(path)}
          </Text>
        )}
        {hint && <Text style={kit.meta}>{hint}</Text>}
        {!isDirectory && !alreadyImported && !enabled && (
          <Text style={kit.meta}>{paused ? "付费导入已暂停" : "导入暂不可用，请检查积分状态"}</Text>
        )}
        {result && !result.success && !alreadyImported && (
          <Text size="xs" tone="danger">
            {result.unknown ? "结果待确认，请刷新网盘和任务" : result.message}
          </Text>
        )}
      </View>
      <View aria-hidden style={styles.inert}>
        <Pill label={isDirectory ? "打开" : selected ? "已选" : "选择"} active={selected} />
      </View>
    </PressableView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 44 },
  content: { flex: 1, minWidth: 0, gap: 2 },
  // The row is the button.
  inert: { pointerEvents: "none" },
});
