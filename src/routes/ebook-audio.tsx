export { EbookAudioScreen as default } from "@/reader/narration/ebook-audio-screen";
