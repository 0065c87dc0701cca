export { CreditGuideScreen as default } from "@/account/credit-guide-screen";
