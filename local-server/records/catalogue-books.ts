/*
 * Lists the books that seedCatalogue adds after the items made from series, written through two
 * small builders so that one line holds one book. Both builders return the same shape, but the
 * second also sets a flag, and generatedBook looks at that flag to choose between a document to
 * read and an episode to play. A book's place in the list becomes its key: the first one gets the
 * id doc_b1, and the first spoken one, in place 21, gets epi_b21.
 */
import type { ContentTag } from "../../src/model/content-tags";
import type { Level } from "./catalogue-series";

/**
 * Holds just what has to be written by hand. Length, chapter count and date are drawn in
 * generatedBook from the book's place, so correcting a title or an author leaves them and the id
 * unchanged.
 */
export type Book = {
  title: string;
  author: string;
  /**
   * One level, where a series has a list. generatedBook wraps it in an array of one, so books can
   * go through the same drawing code as series items.
   */
  level: Level;
  tags: ContentTag[];
  /** Listened to instead of read. */
  spoken?: true;
};

/**
 * Title and author are both plain strings, so swapping them still compiles. Whatever follows the
 * level is gathered into tags, and giving none leaves an empty list.
 */
const book = (title: string, author: string, level: Level, ...tags: ContentTag[]): Book => ({
  title,
  author,
  level,
  tags,
});
/**
 * Borrowing the argument list of book means that a parameter added there is also required here,
 * without a second signature to keep in step.
 */
const spoken = (...parts: Parameters<typeof book>): Book => {
  const item = book(...parts);
  // The new tags must stand after the spread, or the old list would overwrite them. A book tagged
  // "story" ends up with "story" and "audiobook", so callers need not write the second tag
  // themselves.
  return { ...item, tags: [...item.tags, "audiobook"], spoken: true };
};

/** Ids of books count from the first: new ones belong at the end. */
export const books: Book[] = [
  book("The Ferryman's Arithmetic", "Ingrid Solheim", "B2", "literature", "story"),
  book("A Map of Small Rooms", "Daniel Okoye", "C1", "literature", "relationships"),
  book("The Orange Bicycle", "Petra Lindqvist", "A2", "story"),
  book("Salt for the Journey", "Amara Nwosu", "B1", "literature", "travel"),
  book("Mr Finch Goes South", "Helen Barrow", "A2", "story", "travel"),
  book("Eleven Winters", "Tomasz Zielinski", "C1", "literature", "history"),
  book("The Patient Gardener", "Ruth Ashby", "B1", "nature", "personal-growth"),
  book("Thinking in Pencil", "Marcus Vale", "B2", "productivity", "arts"),
  book("The Cartographer's Sister", "Lucía Ferrer", "C1", "literature", "story"),
  book("Ten Rivers", "Anil Deshpande", "B2", "travel", "nature"),
  book("The Dog Who Read the News", "Owen Pryce", "A1", "story"),
  book("Seven Doors Down", "Hannah Reiss", "A2", "story", "relationships"),
  book("An Ordinary Revolution", "Sofia Brandt", "C2", "history", "politics"),
  book("The Weight of Honey", "Nadia Karim", "B2", "literature", "food"),
  book("How Cities Breathe", "Julian Okafor", "C1", "science", "society"),
  book("The Long Way to Lunch", "Bea Whitlock", "B1", "food", "travel"),
  book("Winter Engines", "Karl Aaberg", "B2", "story", "technology"),
  book("The Kindness of Maps", "Mei-Lin Hart", "B1", "story", "travel"),
  book("What the Tide Kept", "Fiona Lorne", "C1", "literature", "nature"),
  book("A Beginner's Guide to Silence", "Samuel Idris", "B2", "philosophy", "psychology"),
  spoken("The House at Number Nine", "Clara Benning", "B1", "story"),
  spoken("Letters from the Signal Box", "Arthur Wren", "B2", "story", "history"),
  spoken("The Tea Merchant's Daughter", "Lian Zhou", "B2", "story", "culture"),
  spoken("Stars Above the Bakery", "Nina Costa", "A2", "story"),
  spoken("The Honest Negotiator", "Grant Mbeki", "C1", "business", "psychology"),
  spoken("Twelve Quiet Habits", "Yuki Arden", "B1", "personal-growth", "productivity"),
  spoken("The Last Post Office", "Maeve Doyle", "B1", "story", "society"),
  spoken("Under the Copper Roof", "Emil Novak", "C1", "literature"),
  spoken("A Fox in the Orchestra", "Polly Garland", "A1", "story", "music"),
  spoken("The Bridge Builders", "Ravi Menon", "B2", "history", "career"),
  spoken("Every Other Sunday", "Josephine Lake", "A2", "story", "relationships"),
  spoken("The Glass Harbour", "Stellan Berg", "C1", "story"),
  book("The Quiet Cartel of Bees", "Rosalind Thorne", "B2", "nature", "story"),
  book("Half a Mile of Rain", "Conor Ashdown", "B1", "story", "travel"),
  book("The Apprentice's Ledger", "Ilse Marquardt", "C1", "history", "business"),
  book("Nine Ways to Leave a Party", "Tess Holloway", "B1", "relationships", "story"),
  book("A Short Walk Before the War", "Henrik Dahl", "C1", "history", "literature"),
  book("The Girl Who Sold Weather", "Imani Clarke", "A2", "story"),
  book("Bread, Butter, Thunder", "Paolo Rinaldi", "B1", "food", "story"),
  book("Small Engines of Hope", "Greta Lindholm", "B2", "technology", "society"),
  book("The Lake Below the Lake", "Anya Petrova", "B2", "story", "nature"),
  book("My Uncle, the Moon", "Tobias Fenn", "A1", "story"),
  book("The Clock Repairer of Lisbon", "Inês Cardoso", "B1", "story", "history"),
  book("Why the Bridge Sings", "Arjun Pillai", "B2", "science", "arts"),
  book("A House Full of Doors", "Martha Quill", "A2", "story"),
  book("The Reluctant Mayor", "Desmond Achebe-Lane", "B2", "politics", "story"),
  book("Late Apples", "Cecily Moor", "C1", "literature", "relationships"),
  book("Two Tickets North", "Jonas Ekman", "A2", "travel", "story"),
  book("The Understudy", "Vivian Castell", "B2", "arts", "story"),
  book("Ordinary Light", "Hugo Lambert", "C2", "literature", "philosophy"),
  book("The Seventh Umbrella", "Nora Whitfield", "A1", "story"),
  book("An Inventory of Kindness", "Leila Haddad", "B1", "personal-growth", "relationships"),
  spoken("The Night Gardener's Notes", "Edmund Sayle", "B2", "nature", "literature"),
  spoken("Seventeen Stops", "Priya Raman", "A2", "story", "travel"),
  spoken("The Whale in Room Four", "Callum Dunbar", "B1", "story"),
  spoken("Fair Copy", "Agnes Thorpe", "C1", "literature", "history"),
  spoken("The Mountain Has No Opinion", "Lukas Steiner", "B2", "travel", "philosophy"),
  spoken("Tell It to the Kettle", "Bridie Malone", "A2", "story", "daily-life"),
];
