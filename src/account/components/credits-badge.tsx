/*
 * Draws a small badge with the available credits that opens the credits screen. The amount comes
 * from the wallet's query, which a study refresh fetches again. Without a successful result the
 * badge shows the plain word for credits instead, and stays a working link.
 */
import Crown from "lucide-react-native/icons/crown";
import { StyleSheet } from "react-native";
import { fillCopy } from "@/i18n/fill-copy";
import { useInterfaceLanguage } from "@/i18n/use-interface-language";
import { useZavCopy } from "@/i18n/use-zav-copy";
import { useStudyRefresh } from "@/server/cache/use-study-refresh";
import { useMobileCreditWallet } from "@/server/credits/queries";
import { Badge } from "@/ui/badge";
import { PressableLink } from "@/ui/pressable-link";
import { Text } from "@/ui/text";
import { useThemeColors } from "@/ui/theme";
import { creditsText } from "../credit-amounts";

/** The balance at a glance, and the way to its details. */
export function CreditsBadge() {
  const copy = useZavCopy();
  const language = useInterfaceLanguage();
  const { colors, accents } = useThemeColors();
  const wallet = useMobileCreditWallet();
  useStudyRefresh(wallet.refetch);
  // `isSuccess` turns false when a refetch fails, although `data` still holds the earlier wallet.
  // Testing `data` instead would leave an outdated amount on show.
  const balance = wallet.isSuccess ? creditsText(wallet.data.available, language, 3) : undefined;
  // Without a balance the second part is undefined and is filtered out below, leaving only the
  // first. With one, both are read out, separated by a comma.
  const label = [copy("查看积分"), balance && copy(fillCopy("可用 {balance} 积分", { balance }))];
  return (
    <PressableLink
      href="/credits"
      accessibilityRole="button"
      aria-label={label.filter(Boolean).join(", ")}
      style={styles.target}
    >
      <Badge
        variant="secondary"
        style={[styles.badge, { backgroundColor: accents.accentSurface, borderColor: accents.accentBorder }]}
      >
        <Crown size={14} color={colors.primary} aria-hidden />
        <Text localize={balance === undefined} style={styles.balance}>
          {balance ?? "积分"}
        </Text>
      </Badge>
    </PressableLink>
  );
}

/**
 * The target is at least 44 high, with the smaller badge centred in it, so that it is easy to hit.
 */
const styles = StyleSheet.create({
  target: { minHeight: 44, justifyContent: "center" },
  badge: { flexDirection: "row", alignItems: "center", gap: 5 },
  balance: { fontSize: 12, lineHeight: 16, fontWeight: "600", fontVariant: ["tabular-nums"] },
});
