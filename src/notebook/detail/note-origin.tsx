import { useInfiniteQuery } from "@tanstack/react-query";
import ExternalLink from "lucide-react-native/icons/external-link";
import { StyleSheet } from "react-native";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useUserId } from "@/server/session/use-user-id";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import type { MobileNoteDetail } from "../note-records";
import { documentPlaceHref, episodePlaceHref } from "../note-source-places";
import { useMobileNoteSourceTitleQuery } from "../notes";
import { type NoteRef, noteSourcesQuery } from "../queries";

/** Leads back to the second of the episode or the passage of the text that a note was saved from last. */
export function NoteOrigin({ noteRef, note }: { noteRef: NoteRef; note: MobileNoteDetail }) {
  const copy = useZavCopy();
  const { colors } = useThemeColors();
  const { episodeId, episodeStartTime, documentId, documentSectionId, source } = note;
  // The product's name stands where the server named no material.
  const untitled = documentId !== null && source === "Brimvex";
  const title = useMobileNoteSourceTitleQuery(documentId, untitled);
  // The note itself knows only the section; its places, newest first, know the very sentence.
  const sources = useInfiniteQuery(noteSourcesQuery(noteRef, useUserId()));
  const place = sources.data?.pages[0]?.list.find((source) => source.documentId === documentId);
  const href = episodeId
    ? episodePlaceHref(episodeId, episodeStartTime, undefined)
    : documentId && documentPlaceHref({ documentSectionId, ...place, documentId }, place?.sourceText);
  // Pressed before the places are there, it would open the chapter that was read last.
  if (!href || (!episodeId && sources.isLoading)) return null;
  const label = untitled ? title.data || copy("来源文档") : source;
  return (
    <PressableLink href={href} style={styles.link}>
      <ExternalLink size={16} color={colors.primary} aria-hidden />
      <Text localize={false} size="sm" tone="primary" style={styles.label}>
        {`${label} →`}
      </Text>
    </PressableLink>
  );
}

const styles = StyleSheet.create({
  link: { flexDirection: "row", alignItems: "center", gap: 8, minHeight: 44, alignSelf: "flex-start" },
  label: { flexShrink: 1, fontWeight: "600" },
});
