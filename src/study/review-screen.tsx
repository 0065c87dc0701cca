/*
 * Turns the route's parameters into a study screen: without any it opens the day's round, with a
 * valid pair it relearns that note, and otherwise it shows an error with a way back.
 */
import { useLocalSearchParams } from "expo-router";
import { DataState } from "@/ui/data-state";
import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { useBack } from "@/ui/use-back";
import { StudyScreen } from "./study-screen";

/** The day's review; with `id` and `type` one note that is opened for relearning. */
export function ReviewScreen() {
  const { id, type } = useLocalSearchParams<{ id?: string | string[]; type?: string | string[] }>();
  if (id === undefined && type === undefined) return <StudyScreen />;
  if (typeof id !== "string" || !id.trim() || (type !== "vocabulary" && type !== "sentence"))
    return <InvalidCard />;
  // The key remounts the screen when another note is opened, so no state of the earlier round
  // carries over.
  return <StudyScreen key={`${type}:${id}`} relearn={{ id, itemType: type }} />;
}

function InvalidCard() {
  const back = useBack("/(tabs)/learn");
  return (
    <Page>
      <Header title="卡片学习" onBack={back} />
      <DataState title="卡片参数无效" detail="请返回笔记详情重新打开。" />
    </Page>
  );
}
