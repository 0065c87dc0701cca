import { View } from "react-native";
import { DataState } from "@/ui/data-state";

/** Stands where the messages will. */
export const LoadingConversation = () => (
  <View style={{ paddingHorizontal: 16, paddingVertical: 12 }}>
    <DataState loading skeleton="list" title="正在加载对话" />
  </View>
);
