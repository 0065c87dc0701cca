/*
 * Shows the first questions as a wrapping, centred row of pills and hands the pressed suggestion
 * to `onSelect` whole, with its place in the material. On each render the settings, the current
 * position and the results of two optional queries go to `buildZavSuggestions`, which does the
 * choosing. Both queries are enabled only in a general conversation with a known user.
 */
import { useQuery } from "@tanstack/react-query";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";
import { defaultSyncedClientSettings, type SyncedClientSettings } from "@/preferences/client-settings-record";
import { Pill } from "@/ui/pill";
import type { ZavContext } from "../../records/contexts";
import type { ZavPosition } from "../../records/positions";
import { starterHistoryQuery, starterProfileQuery } from "../queries";
import { buildZavSuggestions, type ZavSuggestion } from "../suggestions";

type ZavStartersProps = {
  context: ZavContext;
  position?: () => ZavPosition | undefined;
  userId?: string;
  /** Nothing while they load. */
  settings?: SyncedClientSettings;
  onSelect: (suggestion: ZavSuggestion) => void;
};

/** First questions for a learner who doesn't know what to ask. */
export function ZavStarters({ context, position, userId, settings, onSelect }: ZavStartersProps) {
  const { t } = useTranslation();
  const isGeneral = context.type === "general";
  // Stays disabled until the settings are there, as `settings?.` then gives undefined and not
  // true: no profile is asked for before the learner's choice is known.
  const profile = useQuery({
    ...starterProfileQuery(userId),
    enabled: isGeneral && userId !== undefined && settings?.zavUseLearningProfile === true,
  });
  const history = useQuery({
    ...starterHistoryQuery(userId),
    enabled: isGeneral && userId !== undefined && settings?.zavTools.getLearningProgress === true,
  });
  const here = position?.();
  // `hasText` compares index and time with undefined because section 0 and second 0 are real
  // places. A disabled query can still return cached data, so both results are also held back
  // while the settings are missing.
  const suggestions = buildZavSuggestions({
    t,
    context,
    snapshot: {
      position: here,
      hasText:
        Boolean(here?.excerpt || here?.pageNumber) || (here?.sectionIndex ?? here?.currentTime) !== undefined,
    },
    settings: settings ?? defaultSyncedClientSettings,
    profile: settings && profile.data,
    recentTitle: (settings && history.data) || undefined,
  });
  return (
    <View style={styles.starters}>
      {suggestions.map((suggestion) => (
        <Pill
          key={suggestion.label}
          localize={false}
          // Several quote the same words, and differ in their own.
          lines={4}
          label={suggestion.label}
          onPress={() => onSelect(suggestion)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  starters: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: 8 },
});
