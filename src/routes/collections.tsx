export { CollectionsScreen as default } from "@/library/collections/collections-screen";
