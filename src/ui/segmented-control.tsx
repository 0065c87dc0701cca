import { useWindowDimensions } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { FittedText } from "./fitted-text";
import { useMobileStyles } from "./kit-styles";
import { Radio, RadioGroup } from "./radio";
import { TabsList, TabsTrigger } from "./tabs";

/** The segments are lower than a comfortable touch target. */
const segmentSlop = { top: 4, bottom: 4 };

type Option<Value extends string> = { value: Value; label: string };
type Variant = "segmented" | "underline";

type SegmentedControlProps<Value extends string> = {
  /** Says what is chosen here. Chinese copy; only read aloud. */
  label?: string;
  options: readonly Option<Value>[];
  value: Value | null;
  onChange: (value: Value) => void;
  disabled?: boolean;
  variant?: Variant;
  /** False when the options are names, such as languages in their own words. */
  localize?: boolean;
};

/** A choice of one among a few short options. */
export function SegmentedControl<Value extends string>({
  label,
  options,
  value,
  onChange,
  disabled = false,
  variant = "segmented",
  localize = true,
}: SegmentedControlProps<Value>) {
  const look = useSegments(variant, options.length);
  const copy = useZavCopy();
  const choose = (chosen: string) => {
    const option = options.find((candidate) => candidate.value === chosen);
    if (option) onChange(option.value);
  };
  return (
    <RadioGroup
      accessibilityLabel={label && copy(label)}
      value={value}
      isDisabled={disabled}
      onChange={choose}
      style={[look.list, disabled && look.disabled]}
    >
      {options.map((option) => (
        <Radio
          key={option.value}
          value={option.value}
          hitSlop={segmentSlop}
          style={look.item(option.value === value)}
        >
          <SegmentLabel label={option.label} localize={localize} current={option.value === value} />
        </Radio>
      ))}
    </RadioGroup>
  );
}

type SegmentedTabListProps = {
  /** Says what the tabs are about. Chinese copy; only read aloud. */
  label?: string;
  options: readonly Option<string>[];
  value: string;
  disabled?: boolean;
  variant?: Variant;
};

/** The same look as the triggers of a `Tabs` root, which holds the value and the change handler. */
export function SegmentedTabList({
  label,
  options,
  value,
  disabled = false,
  variant = "segmented",
}: SegmentedTabListProps) {
  const look = useSegments(variant, options.length);
  const copy = useZavCopy();
  return (
    <TabsList accessibilityLabel={label && copy(label)} style={[look.list, disabled && look.disabled]}>
      {options.map((option) => (
        <TabsTrigger
          key={option.value}
          value={option.value}
          disabled={disabled}
          hitSlop={segmentSlop}
          nativeID={`tab-${option.value}`}
          style={look.item(option.value === value)}
        >
          <SegmentLabel label={option.label} current={option.value === value} />
        </TabsTrigger>
      ))}
    </TabsList>
  );
}

function useSegments(variant: Variant, count: number) {
  const styles = useMobileStyles();
  const { fontScale, width } = useWindowDimensions();
  // Many large words fit into one row only if they are cut, and so do five of any size on the narrowest phones.
  const wraps = (fontScale > 1.15 && count > 2) || (width < 350 && count > 4);
  const underline = variant === "underline";
  return {
    list: underline ? styles.tabs : [styles.segmented, wraps && styles.segmentedInRows],
    item: (current: boolean) =>
      underline
        ? [styles.tab, { flexShrink: 1 }, current && styles.tabActive]
        : [styles.segment, count > 2 && styles.segmentOfMany, current && styles.segmentActive],
    disabled: styles.pillDisabled,
  };
}

type SegmentLabelProps = { label: string; localize?: boolean; current: boolean };

function SegmentLabel({ label, localize = true, current }: SegmentLabelProps) {
  const styles = useMobileStyles();
  const copy = useZavCopy();
  const text = localize ? copy(label) : label;
  return (
    <FittedText key={text} localize={false} style={[styles.segmentText, current && styles.segmentTextActive]}>
      {text}
    </FittedText>
  );
}
