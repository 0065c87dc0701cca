export { LearningSettingsScreen as default } from "@/preferences/settings/learning-settings-screen";
