export { FavoritesScreen as default } from "@/library/favorites/favorites-screen";
