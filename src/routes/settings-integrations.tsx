export { IntegrationsScreen as default } from "@/account/connections/integrations-screen";
