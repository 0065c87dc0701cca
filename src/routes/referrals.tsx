export { ReferralsScreen as default } from "@/account/referrals/referrals-screen";
