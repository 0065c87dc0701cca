import { StudyScreen } from "./study-screen";

/** The learner's wordbook, card by card. */
export const LearnCardScreen = () => <StudyScreen wordbook />;
