export { PreferencesScreen as default } from "@/preferences/settings/preferences-screen";
