export { CefrLevelsScreen as default } from "@/preferences/onboarding/cefr-levels-screen";
