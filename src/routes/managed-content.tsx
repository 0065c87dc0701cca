export { ManagedContentScreen as default } from "@/library/own/managed-content-screen";
