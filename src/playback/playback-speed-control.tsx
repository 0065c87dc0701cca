/*
 * A ghost button shows the current speed and opens a card whose slider changes it. Opening copies
 * the rate into a draft, and the card stays open for as long as that draft is a number. Dragging
 * moves the draft alone; the new rate goes out through `onChange` when the slide ends, or at once
 * from the 1× pill. The rate itself is not kept here, so the button shows what the parent passes
 * back.
 */
import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { numberText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { Button } from "@/ui/button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Backdrop, Overlay } from "@/ui/overlay";
import { Pill } from "@/ui/pill";
import { Slider } from "@/ui/slider";
import { Text } from "@/ui/text";
import { stageColors } from "@/ui/theme-colors";

type PlaybackSpeedControlProps = { rate: number; onChange: (rate: number) => void };

/**
 * Float steps can give 1.2000000000000002, which becomes 12 after scaling and rounding, and then
 * 1.2. Without this, 0.9999999999999999 would not equal 1 and the 1× pill would stay enabled.
 */
const toTenth = (value: number) => Math.round(value * 10) / 10;
const label = "播放速度";

export function PlaybackSpeedControl({ rate, onChange }: PlaybackSpeedControlProps) {
  const [draft, setDraft] = useState<number>();
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const card = useRef<View>(null);
  const language = useInterfaceLanguage();
  const times = (value: number) => `${numberText(value, language)}×`;
  // A slide that has ended has already been reported, so dropping the draft loses no more than a
  // drag still under way.
  const close = () => setDraft(undefined);
  return (
    <>
      <Button
        variant="ghost"
        aria-label={copy(label)}
        aria-valuetext={times(rate)}
        onPress={() => setDraft(rate)}
        style={styles.button}
      >
        <Text localize={false} style={styles.rate}>
          {times(rate)}
        </Text>
      </Button>
      {draft !== undefined && (
        <Overlay aria-label={copy(label)} initialFocus={card} onClose={close}>
          <Backdrop label="关闭面板" onPress={close} style={styles.backdrop} />
          <View ref={card} tabIndex={-1} style={[kit.surface, styles.card]}>
            <Text localize={false} accessibilityRole="header" style={kit.cardTitle}>
              {`${copy(label)} · ${times(draft)}`}
            </Text>
            <View style={styles.slider}>
              <Slider
                label={label}
                minimum={0.3}
                maximum={2}
                step={0.1}
                value={draft}
                valueText={times(draft)}
                onValueChange={(value) => setDraft(toTenth(value))}
                onSlidingComplete={(value) => onChange(toTenth(value))}
              />
            </View>
            <View style={styles.actions}>
              <Pill
                label="1×"
                disabled={rate === 1}
                onPress={() => {
                  // The slider reads the draft, not the rate: without this line it would stay at
                  // 1.6, say, while 1 was reported.
                  setDraft(1);
                  onChange(1);
                }}
              />
              <Pill label="完成" onPress={close} />
            </View>
          </View>
        </Overlay>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  button: { minWidth: 44, paddingHorizontal: 0 },
  rate: { fontSize: 15, lineHeight: 20, fontWeight: "700", fontVariant: ["tabular-nums"] },
  backdrop: { backgroundColor: stageColors.background, opacity: 0.35 },
  card: { width: "100%", maxWidth: 400 },
  slider: { flexDirection: "row" },
  actions: { flexDirection: "row", justifyContent: "space-between", gap: 8 },
});
