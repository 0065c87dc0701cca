export { LearningGoalsSettingsScreen as default } from "@/preferences/onboarding/learning-goals-screen";
