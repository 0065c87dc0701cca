import {
  memo,
  type ReactElement,
  type Ref,
  startTransition,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  ScrollView,
  View,
  type ViewStyle,
} from "react-native";
import { useReducedMotion } from "react-native-reanimated";
import type { PlacementEvent } from "../pages/page-placement";
import type { ReaderPage } from "../pages/reader-pages";
import { pageHoldEvents } from "./page-hold";

export type PageListHandle = { show: (index: number, animated?: boolean) => void };
export type PageSize = { width: number; height: number };

type PageListProps = {
  ref?: Ref<PageListHandle>;
  /** Names this list in the events that it reports. Other pages need a list of their own. */
  listId: string;
  pages: readonly ReaderPage[];
  size: PageSize;
  /** The page to open at; asked once. */
  firstIndex: () => number;
  isPlaceholder: boolean;
  isRequestedSection: boolean;
  renderPage: (page: ReaderPage) => ReactElement;
  report: (event: PlacementEvent) => void;
};

/** A page counts as shown from this share of it on. */
const shownShare = 0.6;
const restMs = 120;
/** How many pages to each side of the one at rest are drawn before the learner gets there. */
const drawnAhead = 1;

/**
 * The pages side by side, one to a screen; it reports what it shows, and goes where it is told. Every page has its
 * place from the start, so that a jump lands where it should, but only those around the learner are drawn, and none
 * while the pages move: that would make them stutter.
 */
export function PageList({
  ref,
  listId,
  pages,
  size,
  firstIndex,
  isPlaceholder,
  isRequestedSection,
  renderPage,
  report,
}: PageListProps) {
  const { width } = size;
  const still = useReducedMotion();
  const [openedAt] = useState(firstIndex);
  const [drawn, setDrawn] = useState({ from: openedAt, to: openedAt });
  const list = useRef<ScrollView>(null);
  const offset = useRef(openedAt * width);
  const reported = useRef(-1);
  const isPlaced = useRef(false);
  const resting = useRef<ReturnType<typeof setTimeout>>(undefined);

  const show = (index: number, animated = false) =>
    list.current?.scrollTo({ x: index * width, y: 0, animated: animated && !still });
  useImperativeHandle(ref, () => ({ show }));
  // Before the first picture: a browser knows no other way to open a list in its middle.
  useLayoutEffect(
    () => list.current?.scrollTo({ x: openedAt * width, y: 0, animated: false }),
    [openedAt, width],
  );
  useEffect(() => () => clearTimeout(resting.current), []);

  const drawAround = (index: number) =>
    startTransition(() => setDrawn({ from: index - drawnAhead, to: index + drawnAhead }));

  const reportShown = (atRest: boolean) => {
    const index = Math.round(offset.current / width);
    const page = pages[index];
    if (!page || Math.abs(offset.current / width - index) > 1 - shownShare) return;
    if (atRest) drawAround(index);
    else if (index < drawn.from || index > drawn.to) setDrawn({ from: index, to: index });
    if (!atRest && reported.current === index) return;
    reported.current = index;
    report({ type: "shown", listId, page, index, isPlaceholder, atRest });
  };
  const rest = () => {
    const index = Math.round(offset.current / width);
    // Some devices let a slow drag end between two pages.
    if (Math.abs(offset.current - index * width) > 1) show(index, true);
    else reportShown(true);
  };
  const scroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    offset.current = nativeEvent.contentOffset.x;
    reportShown(false);
    clearTimeout(resting.current);
    resting.current = setTimeout(rest, restMs);
  };
  const layOut = () => {
    if (isPlaced.current) return;
    isPlaced.current = true;
    reportShown(true);
    if (!isPlaceholder) report({ type: "placed", listId, index: openedAt, isRequestedSection });
  };

  return (
    <ScrollView
      ref={list}
      testID="reader-pages"
      horizontal
      pagingEnabled
      decelerationRate="fast"
      showsHorizontalScrollIndicator={false}
      scrollEventThrottle={16}
      contentOffset={{ x: openedAt * width, y: 0 }}
      onScroll={scroll}
      onLayout={layOut}
      {...pageHoldEvents(() => report({ type: "moved", isPlaceholder }))}
      style={[listStyle, size]}
    >
      {pages.map((page, index) => (
        <PagePlace
          key={page.id}
          size={size}
          page={page}
          renderPage={index >= drawn.from && index <= drawn.to ? renderPage : undefined}
        />
      ))}
    </ScrollView>
  );
}

type PagePlaceProps = {
  size: PageSize;
  page: ReaderPage;
  /** Absent while the page is far away. */
  renderPage: PageListProps["renderPage"] | undefined;
};

const PagePlace = memo(({ size, page, renderPage }: PagePlaceProps) => (
  <View style={size}>{renderPage?.(page)}</View>
));

// Pages are counted from the left, whatever the direction of the system's language. A plain object, because the
// browser's style sheets refuse a direction.
const listStyle: ViewStyle = { flexGrow: 0, direction: "ltr" };
