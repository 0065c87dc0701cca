export { AppearanceSettingsScreen as default } from "@/account/appearance-settings-screen";
