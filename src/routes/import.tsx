export { ImportScreen as default } from "@/imports/import-screen";
