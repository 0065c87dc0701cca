/*
 * Draws one remembered item as a card: its text, its actions and, when opened, the excerpts it
 * rests on. The row keeps no state of its own. Which card is open, the excerpts and the running
 * change all live in the memory object shared by the rows, so opening one card closes another.
 * Disabling is sent straight away, while deleting goes to the parent, which asks first.
 */
import ChevronDown from "lucide-react-native/icons/chevron-down";
import Trash2 from "lucide-react-native/icons/trash-2";
import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { momentText } from "@/i18n/format";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { FailureLine } from "@/ui/failure-line";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { Pill } from "@/ui/pill";
import { Surface } from "@/ui/surface";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { getClaimStatus } from "./memory-copy";
import type { ZavMemoryChange, ZavMemoryClaim, ZavMemoryEvent, ZavMemoryEvidence } from "./memory-records";
import type { ZavMemory } from "./use-zav-memory";

/**
 * The whole memory object is passed down because a row reads the selection, the excerpts and the
 * mutation from it.
 */
type MemoryRowProps = {
  item: ZavMemoryClaim | ZavMemoryEvent;
  memory: ZavMemory;
  onDelete: (change: ZavMemoryChange) => void;
};

/** One thing that is remembered, and what can be done with it. */
export function MemoryRow({ item, memory, onDelete }: MemoryRowProps) {
  const { colors } = useThemeColors();
  const { id } = item;
  const { selected, select, mutation } = memory;
  // Claims and events carry no type field, so the content property tells them apart: the claim
  // schema requires it and the event schema lacks it.
  const type = "content" in item ? "claim" : "event";
  // Type and id are both compared, so a claim and an event that happened to share an id would not
  // open together.
  const isOpen = selected?.type === type && selected.id === id;
  // The test for content is repeated in the markup because it narrows the item's type there, which
  // the type string above does not. Disabling is offered for claims whose status is "active". A
  // running change blocks both disabling and deleting in each row, as the mutation is shared, but
  // the excerpts can still be opened and closed.
  return (
    <Surface>
      {"content" in item ? <Claim claim={item} enabled={memory.enabled} /> : <Event event={item} />}
      <View style={styles.actions}>
        <Pill
          label={isOpen ? "收起依据" : "查看依据"}
          icon={
            <ChevronDown
              size={14}
              color={colors.mutedForeground}
              style={isOpen && styles.turned}
              aria-hidden
            />
          }
          aria-expanded={isOpen}
          onPress={() => select(isOpen ? undefined : { type, id })}
        />
        {"content" in item && item.status === "active" && (
          <Pill
            label="停用"
            disabled={mutation.isPending}
            onPress={() => mutation.mutate({ type: "disableClaim", id })}
          />
        )}
        <View style={styles.end}>
          <IconButton
            Icon={Trash2}
            variant="card"
            label="删除"
            disabled={mutation.isPending}
            onPress={() => onDelete({ type: type === "claim" ? "forgetClaim" : "forgetEvent", id })}
          />
        </View>
      </View>
      {isOpen && <Evidence evidence={memory.evidence} />}
    </Surface>
  );
}

/**
 * The status depends on the memory switch as well as on the claim: an active claim reads as active
 * while memory is on, and as merely saved while it is off.
 */
function Claim({ claim, enabled }: { claim: ZavMemoryClaim; enabled: boolean }) {
  const kit = useMobileStyles();
  const copy = useZavCopy();
  return (
    <View style={styles.text}>
      <Text localize={false} style={kit.meta}>
        {getClaimStatus(claim, enabled, copy)}
      </Text>
      <Text localize={false} style={kit.rowTitle}>
        {claim.content}
      </Text>
    </View>
  );
}

/**
 * The texts of the learner and the assistant are shown with localize off, while the heading of the
 * outcomes is left to localization. Null, missing or empty outcomes leave out the shaded part
 * altogether.
 */
function Event({ event: { endedAt, question, summary, outcomes } }: { event: ZavMemoryEvent }) {
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  return (
    <View style={styles.text}>
      <Text localize={false} style={kit.meta}>
        {momentText(endedAt, language)}
      </Text>
      <Text localize={false} style={kit.rowTitle}>
        {question}
      </Text>
      <Text localize={false} size="sm">
        {summary}
      </Text>
      {outcomes ? (
        <Shaded>
          <Text style={kit.meta}>结论</Text>
          <Text localize={false} size="sm">
            {outcomes}
          </Text>
        </Shaded>
      ) : null}
    </View>
  );
}

/**
 * Loading, failure and emptiness are told apart: data stays undefined until an answer has come, so
 * the line about no excerpts needs a real, empty list. The box is live from the moment it opens,
 * so the excerpts are announced when they replace the loading line.
 */
function Evidence({ evidence: { data, isLoading, error, refetch } }: Pick<ZavMemory, "evidence">) {
  const kit = useMobileStyles();
  return (
    <Shaded live>
      <Text style={kit.meta}>保存时的对话片段</Text>
      {isLoading && (
        <Text size="sm" tone="muted">
          正在加载依据…
        </Text>
      )}
      <FailureLine error={error} text="依据加载失败" onRetry={() => void refetch()} />
      {data?.length === 0 && (
        <Text size="sm" tone="muted">
          没有保存对话片段。
        </Text>
      )}
      {data?.map((excerpt) => (
        <Excerpt key={excerpt.id} excerpt={excerpt} />
      ))}
    </Shaded>
  );
}

function Excerpt({ excerpt: { role, createdAt, eventDeleted, quote } }: { excerpt: ZavMemoryEvidence }) {
  const copy = useZavCopy();
  const kit = useMobileStyles();
  const language = useInterfaceLanguage();
  // Each role other than "user" is shown as the assistant.
  const speaker = role === "user" ? copy("你") : "Zav";
  // The last entry is false while the summary still exists, and the filter below drops it; so two
  // parts are joined by one dot, or three by two.
  const origin = [speaker, momentText(createdAt, language), eventDeleted && copy("关联摘要已删除")];
  return (
    <View>
      <Text localize={false} style={kit.meta}>
        {origin.filter(Boolean).join(" · ")}
      </Text>
      <Text localize={false} size="sm">
        {quote}
      </Text>
    </View>
  );
}

/** A part of a card that stands apart from it; `live` reads aloud what comes into it. */
function Shaded({ live, children }: PropsWithChildren<{ live?: boolean }>) {
  // The background comes from the theme and so is set here, apart from the fixed styles below.
  const { colors } = useThemeColors();
  return (
    <View
      aria-live={live ? "polite" : undefined}
      style={[styles.shaded, { backgroundColor: colors.secondary }]}
    >
      {children}
    </View>
  );
}

/**
 * The automatic left margin pushes the delete button to the far end of the actions.
 */
const styles = StyleSheet.create({
  text: { gap: 6 },
  actions: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 8 },
  end: { marginLeft: "auto" },
  turned: { transform: [{ rotate: "180deg" }] },
  shaded: { gap: 8, padding: 12, borderRadius: 10 },
});
