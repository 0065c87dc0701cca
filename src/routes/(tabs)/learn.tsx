export { LearnScreen as default } from "@/study/learn-screen";
