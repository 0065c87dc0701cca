import {
  createContext,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from "react";
import { StyleSheet, View } from "react-native";
import { spacing, useMobileStyles } from "./kit-styles";
import { adaptiveLayout } from "./layout";
import { Pill } from "./pill";
import { Text } from "./text";

type FailureNoticeProps = { title: string; onRetry?: () => void };

/** A failure in one line, to lie over what has failed. */
export function FailureNotice({ title, onRetry }: FailureNoticeProps) {
  const kit = useMobileStyles();
  return (
    <View style={[kit.surface, styles.notice]}>
      <Text role="alert" size="sm" tone="danger" style={styles.title}>
        {title}
      </Text>
      {onRetry && <Pill label="重试" onPress={onRetry} />}
    </View>
  );
}

type Failure = FailureNoticeProps & { place: RefObject<View | null> };

const PageFailures = createContext<((failure: Failure) => () => void) | undefined>(undefined);

/**
 * Repeats a failure at the upper edge of the page for a learner who has scrolled past the place where it is told. Gives
 * the ref of that place. Without a title there is no failure.
 */
export function useFailureInSight(title: string | undefined, onRetry?: () => void) {
  const report = useContext(PageFailures);
  const place = useRef<View>(null);
  const retry = useEffectEvent(() => onRetry?.());
  const canRetry = onRetry !== undefined;
  useEffect(() => {
    if (title) return report?.({ place, title, onRetry: canRetry ? () => retry() : undefined });
  }, [report, title, canRetry]);
  return place;
}

/** Surrounds what scrolls on a page, and begins at its upper edge. */
export function FailuresInSight({ children }: { children: ReactNode }) {
  const [failures, setFailures] = useState<readonly Failure[]>([]);
  const [report] = useState(() => (failure: Failure) => {
    setFailures((before) => [...before, failure]);
    return () => setFailures((before) => before.filter((other) => other !== failure));
  });
  return (
    <PageFailures value={report}>
      {failures.length > 0 && <PassedFailure failures={failures} />}
      {children}
    </PageFailures>
  );
}

/** Short enough to seem at once. Looking costs next to nothing, and nobody looks while all is well. */
const lookEveryMs = 250;

const measure = ({ current }: RefObject<View | null>) =>
  new Promise<{ top: number; height: number }>((resolve) => {
    if (current) current.measureInWindow((_left, top, _width, height) => resolve({ top, height }));
    else resolve({ top: 0, height: 0 });
  });

function PassedFailure({ failures }: { failures: readonly Failure[] }) {
  const edge = useRef<View>(null);
  const [passed, setPassed] = useState<Failure>();

  useEffect(() => {
    let current = true;
    const look = async () => {
      const [{ top: upperEdge }, ...places] = await Promise.all([
        measure(edge),
        ...failures.map(({ place }) => measure(place)),
      ]);
      // What is hidden has no height.
      const isPassed = places.map(({ top, height }) => height > 0 && top + height <= upperEdge);
      if (current) setPassed(failures[isPassed.lastIndexOf(true)]);
    };
    void look();
    const timer = setInterval(look, lookEveryMs);
    return () => {
      current = false;
      clearInterval(timer);
    };
  }, [failures]);

  return (
    <View ref={edge} collapsable={false} style={styles.edge}>
      {passed && failures.includes(passed) && <FailureNotice title={passed.title} onRetry={passed.onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  // Lies over the page and takes no room of its own.
  edge: { height: 0, zIndex: 1, alignItems: "center", paddingHorizontal: spacing.gutter },
  notice: {
    flexDirection: "row",
    alignItems: "center",
    width: "100%",
    maxWidth: adaptiveLayout.pageWidth,
    marginVertical: 8,
    paddingVertical: 10,
  },
  title: { flex: 1 },
});
