/*
 * Lays out one scrolling bottom sheet: rows that lead to the content tabs, the subtitle settings,
 * the highlight controls, a slot for the download and a bar of actions. It keeps no state of its
 * own; values arrive through `playback`, `display` and `favorite`, and changes leave through
 * callbacks or the setters in `display`. What leads to a content tab or the assistant hands its
 * callback to `dismiss`, which MaterialSheet passes to its children, while saving, sharing and the
 * settings act directly. The small parts below read theme colours through hooks, so they have to
 * be rendered as components.
 */
import { BottomSheetScrollView } from "@gorhom/bottom-sheet";
import type { LucideIcon } from "lucide-react-native";
import Bookmark from "lucide-react-native/icons/bookmark";
import Focus from "lucide-react-native/icons/focus";
import FolderPlus from "lucide-react-native/icons/folder-plus";
import Languages from "lucide-react-native/icons/languages";
import Share2 from "lucide-react-native/icons/share-2";
import { Fragment, type ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { AddToCollectionButton } from "@/library/collections/add-to-collection-button";
import type { Favorite } from "@/library/use-favorite-toggle";
import { useMobileStyles } from "@/ui/kit-styles";
import { MaterialSheet } from "@/ui/material-sheet";
import { Pill } from "@/ui/pill";
import { PressableView } from "@/ui/pressable-view";
import { SettingsButton, SettingsSwitch } from "@/ui/settings-row";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { ZavLineIcon } from "@/ui/zav-icon";
import type { PlaybackData } from "../player/playback-data";
import type { SubtitleDisplay } from "../use-subtitle-look";
import { type ContentSheetTab, contentSheetTabs } from "./playback-content-sheet";
import { SubtitleFormatControls } from "./subtitle-format-controls";
import { SubtitleHighlightControls } from "./subtitle-highlight-controls";

type PlaybackMoreSheetProps = {
  playback: PlaybackData;
  display: SubtitleDisplay;
  /** There are no translations in the learner's language, and the switch alone would not say so. */
  untranslated: boolean;
  /**
   * Undefined takes the button out of the action bar together with the separator behind it.
   */
  favorite: Favorite | undefined;
  /** Saves the episode; absent where a saved one plays. */
  download: ReactNode;
  /**
   * Gets the key of the pressed row, by way of `dismiss` and not straight from the press.
   */
  onOpen: (tab: ContentSheetTab) => void;
  /** Absent in a build without the assistant. */
  onAsk?: () => void;
  /**
   * Called on the press itself, without going through `dismiss`.
   */
  onShare: () => void;
  onClose: () => void;
};

/** All that the player offers beside playing. */
export function PlaybackMoreSheet({
  playback,
  display,
  untranslated,
  favorite,
  download,
  onOpen,
  onAsk,
  onShare,
  onClose,
}: PlaybackMoreSheetProps) {
  // Needed for the one visible text that comes from a translation key; the other texts here are
  // Chinese copy given to the components as it is.
  const { t } = useTranslation();
  const { colors } = useThemeColors();
  // The collection row needs the id, so an episode without one loses that row and keeps all the
  // others.
  const { episodeId: id, mediaKind: kind } = playback;
  return (
    <MaterialSheet title="更多" scrollable share="60%" onClose={onClose}>
      {(dismiss) => (
        <BottomSheetScrollView contentContainerStyle={styles.content}>
          <View>
            {contentSheetTabs.map(({ key, title, Icon }) => (
              <Fragment key={key}>
                <SettingsButton
                  plain
                  chevron
                  icon={<RowIcon Icon={Icon} />}
                  title={title}
                  onPress={() => dismiss(() => onOpen(key))}
                />
                <Divider />
              </Fragment>
            ))}
            {id && (
              <AddToCollectionButton
                materialId={id}
                type={kind}
                renderTrigger={(open) => (
                  <SettingsButton
                    plain
                    chevron
                    icon={<RowIcon Icon={FolderPlus} />}
                    title="加入合集"
                    onPress={open}
                  />
                )}
              />
            )}
          </View>
          <SubtitleSettings display={display} untranslated={untranslated} />
          <SubtitleHighlightControls learning={display.learning} />
          {download}
          <View style={styles.actions}>
            {onAsk && (
              <>
                <Action Icon={ZavLineIcon} title="问 Zav" label="问 Zav" onPress={() => dismiss(onAsk)} />
                <View style={[styles.between, { backgroundColor: colors.border }]} />
              </>
            )}
            {favorite && (
              <>
                <Action
                  Icon={Bookmark}
                  title={favorite.isFavorited ? t("favorited") : "收藏"}
                  label={favorite.isFavorited ? "取消收藏" : "收藏"}
                  active={favorite.isFavorited}
                  busy={favorite.isSaving}
                  onPress={favorite.toggle}
                />
                <View style={[styles.between, { backgroundColor: colors.border }]} />
              </>
            )}
            <Action Icon={Share2} title="分享字幕" label="分享字幕" onPress={onShare} />
          </View>
        </BottomSheetScrollView>
      )}
    </MaterialSheet>
  );
}

/**
 * Calls a hook inside its JSX, so use it as an element, as the mapped tab rows do; calling it as a
 * plain function there would run a hook in a loop. It is hidden from screen readers because the
 * row's title already names the row.
 */
const RowIcon = ({ Icon }: { Icon: LucideIcon }) => (
  <Icon size={20} color={useThemeColors().colors.mutedForeground} aria-hidden />
);

/**
 * Picked from the sheet's own props, so the two cannot drift apart.
 */
type SubtitleSettingsProps = Pick<PlaybackMoreSheetProps, "display" | "untranslated">;

/**
 * Each change is sent as an object with a single key, such as `{ showTranslatedSubtitles: true }`
 * or `{ transcriptFormat }`, so one control never sends the value of the other. Switches and
 * format controls show what `look` holds, so a change becomes visible only once `display` brings
 * it back.
 */
function SubtitleSettings({ display, untranslated }: SubtitleSettingsProps) {
  const kit = useMobileStyles();
  // `disabled` holds back the translation switch and the format controls, which go through `save`.
  // Focus mode has its own setter and stays usable meanwhile. The font line is there as long as
  // `fonts.loaded` is false: it reads as loading without an error, and as failed with a retry
  // button when there is one.
  const { look, disabled, save, saveFailed, fonts, setFocusMode } = display;
  return (
    <View style={styles.settings}>
      <View>
        <SettingsSwitch
          plain
          icon={<RowIcon Icon={Languages} />}
          title="显示译文"
          detail={untranslated ? "暂无译文" : undefined}
          value={look.showTranslation}
          disabled={disabled}
          onValueChange={(showTranslatedSubtitles) => save({ showTranslatedSubtitles })}
        />
        <Divider />
        <SettingsSwitch
          plain
          icon={<RowIcon Icon={Focus} />}
          title="专注模式"
          value={look.focusMode}
          onValueChange={setFocusMode}
        />
      </View>
      <SubtitleFormatControls
        format={look.format}
        disabled={disabled}
        onChange={(transcriptFormat) => save({ transcriptFormat })}
      />
      {saveFailed && <Text role="alert">字幕设置保存失败，请重试。</Text>}
      {!fonts.loaded && (
        <View style={styles.font}>
          <Text accessibilityLiveRegion="polite" style={kit.subtitle}>
            {fonts.error ? "字幕字体加载失败" : "正在加载字幕字体"}
          </Text>
          {fonts.error && <Pill label="重试加载字体" onPress={fonts.retry} />}
        </View>
      )}
    </View>
  );
}

type ActionProps = {
  Icon: LucideIcon | typeof ZavLineIcon;
  /**
   * The visible text. It can differ from `label`: for a favorite the title tells the state, while
   * the label tells that a press removes it.
   */
  title: string;
  /** For screen readers: what a press does. */
  label: string;
  /**
   * Sets the colour, fills the icon and marks the button as selected and pressed for screen
   * readers.
   */
  active?: boolean;
  /**
   * Dims the button and disables it, so a second press cannot start another change while the first
   * is being saved.
   */
  busy?: boolean;
  onPress: () => void;
};

/**
 * One cell of the action bar. `aria-pressed` is left undefined instead of false when inactive, so
 * plain actions such as sharing are not presented as toggles.
 */
function Action({ Icon, title, label, active = false, busy = false, onPress }: ActionProps) {
  const copy = useZavCopy();
  const { colors } = useThemeColors();
  const color = active ? colors.primary : colors.foreground;
  return (
    <PressableView
      aria-label={copy(label)}
      aria-selected={active}
      aria-pressed={active || undefined}
      disabled={busy}
      onPress={onPress}
      style={[styles.action, busy && styles.busy]}
    >
      <Icon size={20} color={color} fill={active ? color : "none"} aria-hidden />
      <Text size="sm" style={[styles.actionText, { color }]}>
        {title}
      </Text>
    </PressableView>
  );
}

function Divider() {
  return <View style={[styles.divider, { backgroundColor: useThemeColors().colors.border }]} />;
}

/**
 * `flex: 1` on `action` divides the bar evenly: three cells with the assistant and a favorite, two
 * with one of them, and sharing alone takes the full width. Each separator comes after its own
 * button, so none is left at the end of the bar.
 */
const styles = StyleSheet.create({
  content: { gap: 22, paddingHorizontal: 20, paddingBottom: 20 },
  settings: { gap: 12 },
  font: { flexDirection: "row", alignItems: "center", gap: 10 },
  divider: { height: StyleSheet.hairlineWidth },
  actions: { flexDirection: "row", alignItems: "center" },
  between: { width: StyleSheet.hairlineWidth, height: 32 },
  action: { flex: 1, alignItems: "center", justifyContent: "center", gap: 4, minHeight: 56 },
  actionText: { textAlign: "center" },
  busy: { opacity: 0.55 },
});
