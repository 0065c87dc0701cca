export { MaterialSearchScreen as default } from "@/library/search/material-search-screen";
