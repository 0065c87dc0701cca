export { ZavMemoryScreen as default } from "@/assistant/memory/zav-memory-screen";
