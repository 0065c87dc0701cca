export { OnboardingScreen as default } from "@/preferences/onboarding-screen";
