import { LibraryScreen } from "./library-screen";

/** The learning history: the library's list over what was opened before. */
export const HistoryScreen = () => <LibraryScreen history />;
