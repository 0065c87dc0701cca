export { ReviewScreen as default } from "@/study/review-screen";
