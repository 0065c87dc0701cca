export { GrammarScreen as default } from "@/study/guides/grammar-screen";
