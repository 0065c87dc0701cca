export { CreditPlansScreen as default } from "@/account/credit-plans-screen";
