export { ProfileSettingsScreen as default } from "@/account/profile/profile-settings-screen";
