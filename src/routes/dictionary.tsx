export { DictionaryScreen as default } from "@/dictionary/dictionary-screen";
