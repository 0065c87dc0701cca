export { StatisticsScreen as default } from "@/study/statistics-screen";
