import { createContext, type RefAttributes, useContext, useImperativeHandle, useRef, useState } from "react";
import { ScrollView, type ScrollViewProps, type ViewProps } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { FailuresInSight } from "./failures-in-sight";
import { useMobileStyles } from "./kit-styles";
import { adaptiveLayout } from "./layout";
import { ScrollerKeyboardView } from "./scroller-keyboard-view";
import { useThemeColors } from "./theme";
import { darkColors } from "./theme-colors";

/** The ground of a screen that scrolls by itself, such as a long list. It keeps clear of the top inset. */
export function PageFrame({ dark = false, style, ...rest }: ViewProps & { dark?: boolean }) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  const { background } = dark ? darkColors : colors;
  return (
    <SafeAreaView edges={["top"]} {...rest} style={[styles.page, { backgroundColor: background }, style]} />
  );
}

const ScrollToTop = createContext(() => {});

/** Shows the page from its beginning, for whoever has reached the end of a list and turns to its next part. */
export const useScrollToTop = () => useContext(ScrollToTop);

type PageProps = ScrollViewProps &
  RefAttributes<ScrollView> & {
    /** Tighter gaps between the sections. */
    compact?: boolean;
    /** Drawn dark whatever the theme. */
    dark?: boolean;
    padded?: boolean;
    /** Of the centred content column. */
    maxWidth?: number;
  };

/** A scrolling screen. */
export function Page({
  compact = false,
  dark = false,
  padded = true,
  maxWidth = adaptiveLayout.pageWidth,
  onScroll,
  contentContainerStyle,
  ref,
  ...rest
}: PageProps) {
  const styles = useMobileStyles();
  const scroller = useRef<ScrollView>(null);
  useImperativeHandle(ref, () => scroller.current as ScrollView);
  const [scrollToTop] = useState(() => () => scroller.current?.scrollTo({ y: 0, animated: false }));
  return (
    <PageFrame dark={dark}>
      <ScrollToTop value={scrollToTop}>
        <ScrollerKeyboardView style={styles.page}>
          <FailuresInSight>
            <ScrollView
              showsVerticalScrollIndicator={false}
              contentInsetAdjustmentBehavior="automatic"
              automaticallyAdjustKeyboardInsets
              {...rest}
              ref={scroller}
              onScroll={onScroll}
              scrollEventThrottle={onScroll ? 16 : undefined}
              style={[styles.page, rest.style]}
              contentContainerStyle={[
                { alignSelf: "center", width: "100%", maxWidth },
                styles.pageContent,
                compact && styles.pageContentCompact,
                !padded && styles.pageContentFlush,
                contentContainerStyle,
              ]}
            />
          </FailuresInSight>
        </ScrollerKeyboardView>
      </ScrollToTop>
    </PageFrame>
  );
}
