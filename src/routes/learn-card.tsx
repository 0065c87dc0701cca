export { LearnCardScreen as default } from "@/study/learn-card-screen";
