export { NoteDetailScreen as default } from "@/notebook/detail/note-detail-screen";
