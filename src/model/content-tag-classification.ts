// Not run by the app: what the server's classifier is told about the tags, beside them so that both change together.

import { type ContentTag, contentTagAssignmentLimit, contentTags } from "./content-tags";

/**
 * The Record type asks for a definition of each ContentTag and refuses unknown keys, so a tag
 * added to or removed from the list fails to compile until this table follows. Keep each text on
 * one line, because the vocabulary below gives every tag a single line. Some texts also draw a
 * border, saying what does not count, as those of news, literature and story do. The border
 * between story and audiobook appears again in the instructions, so change both places together.
 */
export const contentTagClassificationDefinitions: Record<ContentTag, string> = {
  technology:
    "Hardware, software, the internet and engineering, and what they change for people who use them.",
  business: "How companies are run: strategy, management, marketing, sales and whole industries.",
  science: "Natural and formal sciences, their findings and the way research is done.",
  culture: "Customs, traditions, beliefs and ways of life of a community or a country.",
  travel: "Places to visit, journeys, and the practice of travelling.",
  "daily-life": "Ordinary routines at home, in the neighbourhood, while shopping or on the way to work.",
  education: "Schools, universities, teaching and learning as a subject in its own right.",
  history: "Past events, periods and people, and what they mean today.",
  health: "The body, illness, medicine, nutrition, fitness and physical well-being.",
  productivity: "Methods and tools for planning, focusing and getting work done.",
  ai: "Artificial intelligence and machine learning: how they work, how they are used and what follows from them.",
  startup: "Founding, funding and growing a young company.",
  finance: "Money, investing, banking, markets and personal finances.",
  society: "How people live together: communities, inequality, demographics and social questions.",
  politics: "Government, elections, policy, diplomacy and political ideas.",
  sports: "Athletes, competitions, and playing or following a sport.",
  entertainment: "Celebrities, shows, comedy and popular amusement.",
  food: "Cooking, dishes, ingredients, restaurants and the habits of eating.",
  arts: "Visual and performing arts, design, architecture and photography.",
  nature: "Animals, plants, landscapes, climate and the environment.",
  psychology: "Mind, emotion and behaviour, and mental health.",
  career: "Choosing a profession, applying, interviewing, and developing at work.",
  gaming: "Video and tabletop games, how they are played and how they are made.",
  relationships: "Family, friendship, love, and how people get along with each other.",
  "language-learning":
    "Learning a language: vocabulary, grammar, pronunciation or study methods. The language in which a work is presented does not count.",
  "personal-growth": "Habits, motivation, confidence and finding a direction in one's own life.",
  philosophy: "Questions of ethics, knowledge, meaning and existence, and the thinkers who ask them.",
  literature:
    "Fiction, poetry, drama and writing about them. Not every book or audiobook is literature: its literary character must matter.",
  "film-tv": "Films and series: the works themselves, excerpts from them, and how they are made or reviewed.",
  music: "Songs, musicians, genres, instruments and making music.",
  news: "Reports and commentary with a focus on current events. Having been published recently is not enough.",
  podcast: "An episode of a podcast, made to be followed by listening.",
  vlog: "A personal video diary in which the speaker shares their own days or experiences.",
  documentary: "A factual film or programme that explores a real subject in depth.",
  conversation: "An interview, a dialogue or a discussion between two or more people.",
  talk: "One speaker addressing an audience: a lecture, a speech or a keynote.",
  audiobook: "A published book that is read aloud.",
  tutorial: "Instructions that show step by step how something is done.",
  story: "A narrative told for its own sake. Only where neither film-tv nor audiobook fits better.",
};

/**
 * The limit is filled in from contentTagAssignmentLimit in both places, so the wording follows the
 * constant: were it 3, the first rule would begin "Choose at most 3 distinct tags". Tag names
 * inside these sentences are plain text, however, and the compiler won't notice when a tag is
 * renamed; search for them by hand. The rules stay separate strings, unlike the vocabulary, so
 * whoever uses them decides how they are joined. Each should therefore make sense alone.
 */
export const contentTagClassificationInstructions = [
  `Choose at most ${contentTagAssignmentLimit} distinct tags. Tags preset by the server take their places among these ${contentTagAssignmentLimit}.`,
  "No category is required: subjects and formats compete on equal terms.",
  "Choose a tag only when its subject or format is central to the content, not when it is merely mentioned.",
  "Never guess from the file extension or the media type.",
  "For a published book that is narrated choose audiobook, not story; for step-by-step instruction choose tutorial, not talk.",
  "Prefer the precise tag when only the precise subject is central. A broad and a narrow tag may stand together when each is central on its own; never add the broader one automatically.",
  "ai and technology are independent topics and may be chosen together.",
  "Keep apart: business from startup and finance; culture from arts and entertainment; health from psychology; gaming from entertainment.",
  "Keep apart: language-learning from education; personal-growth from productivity and psychology; philosophy from culture and psychology; literature from the other arts.",
  "Return no tag at all when none fits.",
];

/**
 * Walks contentTags rather than the table, so the order of that list decides the order of the
 * lines, and rearranging the definitions changes nothing. Each tag yields one line, for example "-
 * startup: Founding, funding and growing a young company." The lines are joined by line breaks,
 * with none after the last. The lookup can't miss, since the table's type covers each tag. The
 * text is built once, when the module loads.
 */
export const contentTagClassificationVocabulary = contentTags
  .map((tag) => `- ${tag}: ${contentTagClassificationDefinitions[tag]}`)
  .join("\n");
