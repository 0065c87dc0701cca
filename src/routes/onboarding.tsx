export { OnboardingScreen as default } from "@/preferences/onboarding/onboarding-screen";
