export { WordbookSettingsScreen as default } from "@/notebook/wordbooks/wordbook-settings-screen";
