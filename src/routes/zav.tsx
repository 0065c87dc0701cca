export { ZavScreen as default } from "@/assistant/zav-screen";
