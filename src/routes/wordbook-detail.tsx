export { WordbookDetailScreen as default } from "@/notebook/wordbooks/wordbook-detail-screen";
