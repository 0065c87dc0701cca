import { useRouter } from "expo-router";
import Download from "lucide-react-native/icons/download";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import FolderOpen from "lucide-react-native/icons/folder-open";
import ListChecks from "lucide-react-native/icons/list-checks";
import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { Keyboard, StyleSheet, View } from "react-native";
import { inSense } from "@/i18n/fill-copy";
import { useUserId } from "@/server/session/use-user-id";
import { FittedText } from "@/ui/fitted-text";
import { Header } from "@/ui/header";
import { IconButton } from "@/ui/icon-button";
import { useMobileStyles } from "@/ui/kit-styles";
import { adaptiveLayout } from "@/ui/layout";
import { Page } from "@/ui/page";
import { Tabs, TabsContent, TabsList, TabsTrigger } from "@/ui/tabs";
import { MaterialActions } from "./components/material-actions";
import { FavoritesList } from "./favorites/components/favorites-list";
import { offlineDownloadsAvailable } from "./offline/queries";
import { UploadsList } from "./own/components/uploads-list";

const knowledgeBaseSources = [
  { value: "favorites", label: inSense("收藏{shelf}") },
  { value: "uploads", label: "上传" },
];

/** The second tab: the learner's own shelf. Another account starts it afresh. */
export function KnowledgeBaseScreen() {
  const userId = useUserId();
  return <KnowledgeBaseBody key={userId} userId={userId} />;
}

function KnowledgeBaseBody({ userId }: { userId: string | undefined }) {
  const router = useRouter();
  const [source, setSource] = useState<string>("favorites");
  const [actionsOpen, setActionsOpen] = useState(false);
  return (
    <Page compact maxWidth={adaptiveLayout.widePageWidth}>
      <Header
        title="我的资料"
        action={
          offlineDownloadsAvailable && (
            <IconButton Icon={Download} label="离线下载" onPress={() => router.navigate("/downloads")} />
          )
        }
      />
      <Tabs
        value={source}
        onValueChange={(next) => {
          Keyboard.dismiss();
          setSource(next);
        }}
        style={styles.sources}
      >
        <SourceBar source={source} onMore={() => setActionsOpen(true)} />
        {/* Both stay, so that each keeps its search, its filters and its page. */}
        <TabsContent forceMount value="favorites" style={source !== "favorites" && styles.hidden}>
          <FavoritesList compact userId={userId} active={source === "favorites"} />
        </TabsContent>
        <TabsContent forceMount value="uploads" style={source !== "uploads" && styles.hidden}>
          <UploadsList userId={userId} active={source === "uploads"} />
        </TabsContent>
      </Tabs>
      {actionsOpen && (
        <MaterialActions
          title="上传"
          onClose={() => setActionsOpen(false)}
          actions={[
            { Icon: ListChecks, label: "内容管理", onPress: () => router.navigate("/managed-content") },
            { Icon: FolderOpen, label: "我的合集", onPress: () => router.navigate("/collections") },
          ]}
        />
      )}
    </Page>
  );
}

function SourceBar({ source, onMore }: { source: string; onMore: () => void }) {
  const kit = useMobileStyles();
  const router = useRouter();
  return (
    <View style={[kit.tabs, styles.bar]}>
      <TabsList style={styles.triggers}>
        {knowledgeBaseSources.map(({ value, label }) => (
          <TabsTrigger
            key={value}
            value={value}
            nativeID={`tab-${value}`}
            style={[kit.tab, styles.trigger, value === source && kit.tabActive]}
          >
            <FittedText style={[kit.segmentText, styles.source, value === source && kit.segmentTextActive]}>
              {label}
            </FittedText>
          </TabsTrigger>
        ))}
      </TabsList>
      {source === "uploads" && (
        <View style={styles.actions}>
          <IconButton filled Icon={Plus} label="导入内容" onPress={() => router.navigate("/import")} />
          <IconButton Icon={Ellipsis} label="更多上传操作" onPress={onMore} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  sources: { gap: 12 },
  hidden: { display: "none" },
  // As high with the buttons as without them.
  bar: { minHeight: 48, alignItems: "center", justifyContent: "space-between", gap: 16 },
  triggers: { flexDirection: "row", flexShrink: 1, gap: 24, alignSelf: "flex-end" },
  trigger: { flexShrink: 1 },
  source: { fontSize: 15 },
  actions: { flexDirection: "row", gap: 8 },
});
