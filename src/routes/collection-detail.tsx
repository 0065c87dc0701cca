export { CollectionDetailScreen as default } from "@/library/collections/collection-detail-screen";
