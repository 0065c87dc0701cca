import {
  createContext,
  type ReactNode,
  type RefAttributes,
  useContext,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { ScrollView, type ScrollViewProps, View, type ViewProps } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { FailuresInSight } from "./failures-in-sight";
import { useMobileStyles } from "./kit-styles";
import { adaptiveLayout } from "./layout";
import { usePageEnd } from "./page-edges";
import { ScrollerKeyboardView } from "./scroller-keyboard-view";
import { useThemeColors } from "./theme";
import { darkColors } from "./theme-colors";

/**
 * The ground of a screen that scrolls by itself, such as a long list. It keeps clear of what covers the upper edge and,
 * when the phone is held sideways, the edges beside it.
 */
export function PageFrame({ dark = false, style, children, ...rest }: ViewProps & { dark?: boolean }) {
  const styles = useMobileStyles();
  const { colors } = useThemeColors();
  const { background } = dark ? darkColors : colors;
  const { top, left, right } = useSafeAreaInsets();
  return (
    <View {...rest} style={[styles.page, { backgroundColor: background }, style]}>
      <View style={[styles.page, { paddingTop: top, paddingLeft: left, paddingRight: right }]}>
        {children}
      </View>
    </View>
  );
}

const ScrollToTop = createContext(() => {});

/** Shows the page from its beginning, for a learner who has reached the end of a list and turns to its next part. */
export const useScrollToTop = () => useContext(ScrollToTop);

type PageProps = ScrollViewProps &
  RefAttributes<ScrollView> & {
    /** Tighter gaps between the sections. */
    compact?: boolean;
    /** Drawn dark whatever the theme. */
    dark?: boolean;
    padded?: boolean;
    /** Stays in view while the page scrolls beneath it. */
    above?: ReactNode;
    /** Of the centred content column. */
    maxWidth?: number;
  };

/** A scrolling screen. */
export function Page({
  compact = false,
  dark = false,
  padded = true,
  above,
  maxWidth = adaptiveLayout.pageWidth,
  onScroll,
  contentContainerStyle,
  ref,
  ...rest
}: PageProps) {
  const styles = useMobileStyles();
  const paddingBottom = usePageEnd();
  const scroller = useRef<ScrollView>(null);
  useImperativeHandle(ref, () => scroller.current as ScrollView);
  const [scrollToTop] = useState(() => () => scroller.current?.scrollTo({ y: 0, animated: false }));
  const column = { alignSelf: "center", width: "100%", maxWidth } as const;
  return (
    <PageFrame dark={dark}>
      {above && <View style={[column, styles.pageContent, { paddingBottom: 12 }]}>{above}</View>}
      <ScrollToTop value={scrollToTop}>
        <ScrollerKeyboardView style={styles.page}>
          <FailuresInSight>
            <ScrollView
              showsVerticalScrollIndicator={false}
              automaticallyAdjustKeyboardInsets
              // Or the first press after typing would only send the keyboard away.
              keyboardShouldPersistTaps="handled"
              {...rest}
              ref={scroller}
              onScroll={onScroll}
              scrollEventThrottle={onScroll ? 16 : undefined}
              style={[styles.page, rest.style]}
              contentContainerStyle={[
                column,
                styles.pageContent,
                { paddingBottom },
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
