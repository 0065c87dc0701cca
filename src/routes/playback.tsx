export { PlaybackScreen as default } from "@/playback/playback-screen";
