export { ContentSettingsScreen as default } from "@/account/content-settings-screen";
