export { NotBuiltYet as default } from "@/shell/not-built-yet";
