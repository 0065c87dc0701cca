export { KnowledgeBaseScreen as default } from "@/library/knowledge-base-screen";
