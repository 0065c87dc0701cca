export { CreateMediaScreen as default } from "@/library/own/create-media-screen";
