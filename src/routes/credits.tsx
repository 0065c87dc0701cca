export { CreditsScreen as default } from "@/account/credits-screen";
