export { ReviewGuideScreen as default } from "@/study/guides/review-guide-screen";
