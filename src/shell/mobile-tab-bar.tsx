/*
 * Draws the app's main navigation from the navigator's state, as a row at the bottom or a column
 * at the side. The `tabs` table sets order, label and icon, and the state supplies the route keys
 * needed to mark the selected tab and to move to another. Both shapes share the same items, and
 * `sidebar` alone switches the styles and the scrolling around them. The measured height goes back
 * to the navigator through a context.
 */
import { useRouter } from "expo-router";
import { BottomTabBarHeightCallbackContext, type BottomTabBarProps } from "expo-router/js-tabs";
import CircleUserRound from "lucide-react-native/icons/circle-user-round";
import Compass from "lucide-react-native/icons/compass";
import Layers from "lucide-react-native/icons/layers-3";
import Library from "lucide-react-native/icons/library";
import { type ReactNode, useContext } from "react";
import { useTranslation } from "react-i18next";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { mobileZavEnabled } from "@/platform/build-flags";
import { FittedText } from "@/ui/fitted-text";
import { GlassDock } from "@/ui/glass-dock";
import { adaptiveLayout } from "@/ui/layout";
import { PressableView } from "@/ui/pressable-view";
import { useThemeColors } from "@/ui/theme";
import { ZavIcon } from "@/ui/zav-icon";

/**
 * Each `name` must equal a route name of the navigator, or the tab is left out. The labels are
 * translation keys.
 */
const tabs = [
  { name: "index", label: "tabs.home", Icon: Compass },
  { name: "library", label: "tabs.library", Icon: Library },
  { name: "learn", label: "tabs.learn", Icon: Layers },
  { name: "mine", label: "tabs.mine", Icon: CircleUserRound },
] as const;

type MobileTabBarProps = Pick<BottomTabBarProps, "navigateToTab" | "state"> & { sidebar: boolean };

/** The four tabs as a dock below the screen, or as a rail beside it on wide windows. */
export function MobileTabBar({ navigateToTab, state, sidebar }: MobileTabBarProps) {
  const { t } = useTranslation();
  const { colors } = useThemeColors();
  const insets = useSafeAreaInsets();
  const router = useRouter();
  // The library expects a bar of its own height.
  const tellHeight = useContext(BottomTabBarHeightCallbackContext);
  // Undefined when the index points at no route, and then no tab is marked.
  const selectedKey = state.routes[state.index]?.key;

  const dock = (
    <GlassDock style={[styles.dock, sidebar && styles.rail]} accessibilityRole="tablist">
      {mobileZavEnabled && (
        <Item role="button" label={t("tabs.zav")} sidebar={sidebar} onPress={() => router.navigate("/zav")}>
          <ZavIcon size={24} />
        </Item>
      )}
      {tabs.map(({ name, label, Icon }) => {
        // Looked up by name, so the order on screen follows `tabs` and not the order of the
        // navigator's routes.
        const route = state.routes.find((candidate) => candidate.name === name);
        if (!route) return null;
        const selected = route.key === selectedKey;
        return (
          <Item
            key={name}
            role="tab"
            label={t(label)}
            selected={selected}
            sidebar={sidebar}
            onPress={() => navigateToTab(route.key)}
          >
            <Icon
              size={22}
              strokeWidth={selected ? 2.2 : 1.8}
              color={selected ? colors.primary : colors.mutedForeground}
            />
          </Item>
        );
      })}
    </GlassDock>
  );

  // The larger of inset and minimum applies: a bottom inset of 34 gives 34, none gives 8. The
  // rail's width grows by the left inset that its padding takes up, so with an inset of 44 the
  // items still have the full `navigationWidth`.
  const placement = {
    backgroundColor: colors.background,
    paddingBottom: Math.max(8, insets.bottom),
    paddingTop: sidebar ? Math.max(8, insets.top) : 7,
    paddingLeft: sidebar ? insets.left : 0,
    width: sidebar ? adaptiveLayout.navigationWidth + insets.left : undefined,
  };
  // The height is reported again whenever the layout changes, and skipped when no navigator
  // provides the callback. Only the rail scrolls, since a low window may not have room for all its
  // items; `grow` lets it fill a taller one.
  return (
    <View style={placement} onLayout={({ nativeEvent }) => tellHeight?.(nativeEvent.layout.height)}>
      {sidebar ? (
        <ScrollView
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.grow}
        >
          {dock}
        </ScrollView>
      ) : (
        dock
      )}
    </View>
  );
}

/**
 * `label` arrives translated. `selected` is left out for the button, which opens a screen and is
 * no tab.
 */
type ItemProps = {
  role: "tab" | "button";
  label: string;
  selected?: boolean;
  sidebar: boolean;
  onPress: () => void;
  children: ReactNode;
};

/**
 * One entry of the dock or rail. Only a tab tells assistive technology whether it is selected; a
 * button leaves the attribute out. The text is keyed by its label, so a change of language mounts
 * it afresh.
 */
function Item({ role, label, selected = false, sidebar, onPress, children }: ItemProps) {
  const { colors } = useThemeColors();
  return (
    <PressableView
      role={role}
      aria-label={label}
      aria-selected={role === "tab" ? selected : undefined}
      onPress={onPress}
      style={[styles.item, sidebar ? styles.railItem : styles.dockItem]}
    >
      {children}
      <FittedText
        key={label}
        localize={false}
        style={[
          styles.label,
          { color: selected ? colors.primary : colors.mutedForeground },
          selected && styles.bold,
        ]}
      >
        {label}
      </FittedText>
    </PressableView>
  );
}

/**
 * `rail` and `railItem` come later in their style arrays and so override `dock` and `item`: the
 * minimum height of an item rises from 54 to 64. In the dock, `flex: 1` with `minWidth: 0` gives
 * the items equal widths, however long their labels.
 */
const styles = StyleSheet.create({
  grow: { flexGrow: 1 },
  dock: { flexDirection: "row", alignItems: "center", minHeight: 58, paddingHorizontal: 3 },
  rail: {
    flexDirection: "column",
    marginHorizontal: 4,
    paddingHorizontal: 0,
    flexGrow: 1,
    paddingVertical: 8,
  },
  item: {
    alignItems: "center",
    justifyContent: "center",
    gap: 3,
    minHeight: 54,
    minWidth: 0,
    paddingHorizontal: 2,
  },
  dockItem: { flex: 1 },
  railItem: { width: "100%", minHeight: 64 },
  label: { fontSize: 10, lineHeight: 14 },
  bold: { fontWeight: "700" },
});
