/*
 * Opens a search over time zones from a single pill and reports the zone that was pressed. The
 * outer component knows only whether the search is open. The search keeps its own text and list
 * length, which are lost when it closes, so each opening starts afresh.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { findTimeZones } from "@/model/time-zone-names";
import { Input } from "@/ui/input";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { SideBySide } from "@/ui/side-by-side";
import { Text } from "@/ui/text";

type TimeZonePickerProps = { value: string; disabled: boolean; onChange: (zone: string) => void };

/**
 * How many zones are shown at first and added by each press for more, which keeps the number of
 * pills rendered at once small.
 */
const step = 20;

export function TimeZonePicker({ value, disabled, onChange }: TimeZonePickerProps) {
  const [open, setOpen] = useState(false);
  if (!open) return <Pill label="选择学习时区" disabled={disabled} onPress={() => setOpen(true)} />;
  return (
    <ZoneSearch
      value={value}
      disabled={disabled}
      onClose={() => setOpen(false)}
      onChange={(zone) => {
        // Picking a zone also closes the search; cancelling closes it without reporting anything.
        onChange(zone);
        setOpen(false);
      }}
    />
  );
}

function ZoneSearch({ value, disabled, onChange, onClose }: TimeZonePickerProps & { onClose: () => void }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  const [search, setSearch] = useState("");
  const [shown, setShown] = useState(step);
  // Worked out on each render from the current zone and the search text, so the list cannot lag
  // behind either.
  const matches = findTimeZones(value, search);
  // The count names all matches, not just those shown. With 45 matches the list grows from 20 to
  // 40 to 45; then the limit is 60 and the pill for more is gone.
  return (
    <View style={styles.picker}>
      <Input
        accessibilityLabel={copy("搜索时区")}
        placeholder="例如 Asia/Shanghai 或 Los Angeles"
        autoCapitalize="none"
        autoCorrect={false}
        editable={!disabled}
        value={search}
        onChangeText={(text) => {
          setSearch(text);
          // A new search starts with a short list again, even if the former one had been extended.
          setShown(step);
        }}
      />
      <Text style={kit.meta}>{fillCopy("找到 {n} 个时区", { n: matches.length })}</Text>
      <SideBySide>
        {matches.slice(0, shown).map((zone) => (
          <Pill
            key={zone}
            label={zone}
            localize={false}
            active={zone === value}
            disabled={disabled}
            onPress={() => onChange(zone)}
          />
        ))}
      </SideBySide>
      <SideBySide>
        {matches.length > shown && (
          <Pill label="显示更多时区" disabled={disabled} onPress={() => setShown(shown + step)} />
        )}
        <Pill label="取消选择时区" disabled={disabled} onPress={onClose} />
      </SideBySide>
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 12 },
});
