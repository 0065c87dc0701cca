export { redirectSystemPath } from "@/shell/share-intent";
