export { ZavSettingsScreen as default } from "@/assistant/settings/zav-settings-screen";
