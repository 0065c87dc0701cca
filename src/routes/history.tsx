export { HistoryScreen as default } from "@/library/history-screen";
