export { DownloadsScreen as default } from "@/library/offline/downloads-screen";
