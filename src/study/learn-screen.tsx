import { Header } from "@/ui/header";
import { Page } from "@/ui/page";
import { StudyPlanCard } from "./study-plan-card";

/** The learning tab. */
export function LearnScreen() {
  return (
    <Page>
      <Header title="学习" />
      <StudyPlanCard showDetails={false} />
    </Page>
  );
}
