/*
 * Shares the chosen value and its change handler through a context. A trigger hands its own value
 * to the handler, and panes compare theirs with the one the owner passes back.
 */
import { createContext, use } from "react";
import { Pressable, type PressableProps, View, type ViewProps } from "react-native";
import { groupKeys, spaceKey } from "./group-keys";

type Root = { value: string; onValueChange: (value: string) => void };

const TabsContext = createContext<Root | null>(null);

/**
 * Fails loudly outside a `Tabs` root, where a trigger would have nobody to tell.
 */
function useTabs() {
  const tabs = use(TabsContext);
  if (!tabs) throw new Error("Tab parts must be used inside Tabs.");
  return tabs;
}

/** Panes of which one shows. The owner holds the `value`. */
export function Tabs({ value, onValueChange, ...rest }: ViewProps & Root) {
  return (
    <TabsContext value={{ value, onValueChange }}>
      <View {...rest} />
    </TabsContext>
  );
}

export function TabsList(props: ViewProps) {
  return <View role="tablist" {...groupKeys("tab")} {...props} />;
}

export function TabsTrigger({ value, ...rest }: Omit<PressableProps, "onPress"> & { value: string }) {
  const tabs = useTabs();
  return (
    <Pressable
      role="tab"
      aria-selected={tabs.value === value}
      {...spaceKey}
      {...rest}
      onPress={() => tabs.onValueChange(value)}
    />
  );
}

type TabsContentProps = ViewProps & {
  value: string;
  /** Stays mounted while another pane shows; the caller hides it then. */
  forceMount?: boolean;
};

/**
 * The pane is named by the element with the id `tab-` plus its value. Triggers do not set that id
 * themselves, so whoever draws them must, as `SegmentedTabList` does with `nativeID`.
 */
export function TabsContent({ value, forceMount = false, ...rest }: TabsContentProps) {
  const shown = useTabs().value === value;
  if (!shown && !forceMount) return null;
  return <View role="tabpanel" aria-labelledby={`tab-${value}`} {...rest} />;
}
