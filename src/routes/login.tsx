export { LoginScreen as default } from "@/server/session/login-screen";
