/*
 * Describes runs of similar items compactly, so that a few lines of text can fill a catalogue. An
 * entry holds what its items have in common and a list of subjects, and the number of subjects
 * decides how many items come out: twelve cities under one title become twelve videos.
 * seedCatalogue flattens the table into drafts, gives each draft a key made of its two positions,
 * and passes it to generatedEpisode or generatedDocument. Whatever should differ between items of
 * one series, such as level, date and length, is drawn there with numbers seeded by that key, not
 * written here.
 */
import type { ContentTag } from "../../src/model/content-tags";

/**
 * The steps of the common European scale for language skills, from beginner to near-native. The
 * union has no order of its own at run time, but the names sort correctly as plain text, since
 * "A2" comes before "B1" and "C1" before "C2". A mistyped level in the tables of series or books
 * fails to compile. Items of the finished catalogue hold a wider type, string or null, because the
 * sample material brings its own levels, so code that reads the catalogue can't rely on getting
 * one of these six.
 */
export type Level = "A1" | "A2" | "B1" | "B2" | "C1" | "C2";

/** A show, column or shelf of one maker. Its items differ by what "*" in the title stands for. */
export type Series = {
  /**
   * Decides what an item turns into. Video and audio become episodes with an id in "epi_" and a
   * duration in seconds; the other three become documents with an id in "doc_" and a word count.
   * With a draw of 0.5, a video of 7 to 16 minutes lasts 11.5 minutes, or 690 seconds, while an
   * article of 4 to 9 minutes gets 6.5 times 180, or 1170 words. Moving a series from one group to
   * the other therefore changes the ids of its items. A kind added to this union would land among
   * the documents until seedCatalogue tests for it.
   */
  kind: "video" | "audio" | "article" | "web_page" | "document";
  /**
   * Becomes the author of every item in the series, so a list grouped or searched by author brings
   * the whole run together. It is a label and not a key: ids and drawn values come from the
   * position of the series, and renaming the maker changes neither. Nothing requires the name to
   * be unique. Two series with the same maker would still get separate keys and would simply show
   * the same author, which is the way to give one maker both a video series and a podcast.
   */
  by: string;
  /**
   * The star is filled in by replace with a string pattern, which changes the first match and no
   * other, so a title needs exactly one star. Without one, all items of the series would have the
   * same name. It may stand anywhere: "What If *?" with "Nobody Slept" gives "What If Nobody
   * Slept?". A title that is nothing but the star leaves the subject as the full title, which
   * suits articles that share a maker but no wording. The subject is passed as the replacement
   * text, where a dollar sign can have a special meaning, so "$&" would put the star back.
   */
  title: string;
  /**
   * Copied unchanged to all items of the series, so it has to be true of the whole run and not of
   * one subject. An episode shows it twice, as subtitle and as description, while a document has
   * no subtitle and uses it as description alone. An empty string is allowed and is passed on as
   * it stands, not turned into null, so whoever displays a description must cope with empty text.
   * No star is filled in here; one written in this sentence would stay visible.
   */
  about: string;
  /**
   * Each item gets one of these, chosen with the third number of its own generator, after the two
   * that set its date. Items of one series can therefore differ in level, and a filter by level
   * may find just some of them. The choice takes one number however long the list is, so adding a
   * level can change the levels of existing items but leaves their dates, lengths and ids alone.
   * The list must not be empty, because there would be nothing to choose. Books use the same path
   * with a list of one.
   */
  levels: Level[];
  /**
   * Not drawn: all items of a series carry the full list, so filtering by one of these tags finds
   * the whole run or none of it. The generators hand on this very array without copying it. Twelve
   * videos of one series thus leave seedCatalogue pointing at a single list, and pushing a tag
   * onto one of them would add it to the other eleven and to this table. To change the tags of one
   * item, give that item a new array. The type catches unknown tags here, while catalogue items
   * accept any string.
   */
  tags: ContentTag[];
  /** The shortest and the longest item, in minutes of listening or reading. */
  minutes: [number, number];
  /**
   * Each subject must read well in the place of the star, which is why some begin with a small
   * "the" or "a". The third subject of the second series, "the Tide", has the key s2n3 and becomes
   * epi_s2n3, "How the Tide Actually Works". The key also seeds the draws, so rewording a subject
   * in place keeps its id, date, level and length, while moving it gives it those of its new
   * place. A repeated subject makes two items with equal titles and different ids. An empty list
   * makes no items, yet the series still holds its number, so later keys stay put.
   */
  subjects: string[];
  /** English unless it says otherwise. */
  language?: "chinese" | "japanese";
};

const each = (text: string) => text.split(";").map((subject) => subject.trim());

/** Ids of items count series and subjects: new ones belong at the end. */
export const series: Series[] = [
  {
    kind: "video",
    by: "Slow Roads",
    title: "A Morning in *",
    about: "One camera, one city, and the hour before everybody else is up",
    levels: ["A2", "B1"],
    tags: ["travel", "culture", "vlog"],
    minutes: [7, 16],
    subjects: each(`
      Lisbon; Kyoto; Tbilisi; Oaxaca; Galway; Hanoi; Trieste; Cape Town; Bergen; Valparaíso; Edinburgh;
      Penang
    `),
  },
  {
    kind: "video",
    by: "Field Notes",
    title: "How * Actually Works",
    about: "Short, careful explanations with a pencil and a few experiments",
    levels: ["B1", "B2"],
    tags: ["science", "education"],
    minutes: [6, 14],
    subjects: each(`
      a Lighthouse Lens; Sourdough; the Tide; Noise Cancelling; a Bicycle Bell; Glass; the Inner Ear;
      a Heat Pump; Soap; a Compass; Memory Foam; Salt
    `),
  },
  {
    kind: "video",
    by: "Two Pans",
    title: "*, the Simple Way",
    about: "Weeknight cooking, explained word by word",
    levels: ["A1", "A2"],
    tags: ["food", "daily-life", "tutorial"],
    minutes: [5, 11],
    subjects: each(`
      Tomato Soup; Fried Rice; Apple Pie; Flatbread; Lentil Curry; Pancakes; Roast Potatoes;
      Chicken Noodles; Ginger Tea; Green Omelette
    `),
  },
  {
    kind: "video",
    by: "The Long Table",
    title: "What * Taught Me",
    about: "People at work, in their own words",
    levels: ["B2", "C1"],
    tags: ["career", "conversation", "society"],
    minutes: [18, 42],
    subjects: each(`
      Thirty Years as a Midwife; Mending Pianos; Flying a Rescue Helicopter; Running a Night Market;
      Teaching Prisoners to Read; a Year without a Phone; Losing My First Company;
      Translating for Refugees
    `),
  },
  {
    kind: "video",
    by: "North Hall Lectures",
    title: "Why We *",
    about: "A talk of a quarter of an hour and one good question",
    levels: ["B2", "C1", "C2"],
    tags: ["psychology", "talk"],
    minutes: [12, 21],
    subjects: each(`
      Forget Names; Put Things Off; Love Sad Songs; Trust Strangers; Misjudge Risk; Need Boredom;
      Change Our Minds; Laugh When Nothing Is Funny; Dream in Stories
    `),
  },
  {
    kind: "video",
    by: "Wild Half Hour",
    title: "The Secret Life of *",
    about: "Patient films about animals that live close to us",
    levels: ["B1", "B2"],
    tags: ["nature", "documentary"],
    minutes: [22, 34],
    subjects: each(`
      City Foxes; Swifts; Tide Pools; Hedgehogs; Cormorants; Old Oaks; Glow-worms; Octopuses;
      the Garden Wall
    `),
  },
  {
    kind: "video",
    by: "Plain Desk",
    title: "Ten Minutes to Better *",
    about: "Small habits for people who write, meet and plan for a living",
    levels: ["B1", "B2"],
    tags: ["productivity", "career", "tutorial"],
    minutes: [8, 12],
    subjects: each(`
      E-mails; Meetings; Slides; Notes; Small Talk; Feedback; Interviews; Mondays
    `),
  },
  {
    kind: "audio",
    by: "Maya and Theo",
    title: "Small Talk: *",
    about: "Two friends, one everyday topic, clear and unhurried",
    levels: ["A2", "B1"],
    tags: ["conversation", "daily-life", "podcast"],
    minutes: [9, 17],
    subjects: each(`
      The Weather Again; Moving House; At the Dentist; Bad Haircuts; Lost Keys; Neighbours; Sunday Plans;
      A Birthday Nobody Remembered; Learning to Drive; The Last Train; Cooking for Parents; Saying No
    `),
  },
  {
    kind: "audio",
    by: "Harbour Radio",
    title: "Seven Days: *",
    about: "The week's news in easy English, with the difficult words explained",
    levels: ["B1"],
    tags: ["news", "society", "podcast"],
    minutes: [10, 13],
    subjects: each(`
      Trains, Rain and a New Bridge; The Price of Coffee; A Vote and a Heatwave; Schools without Phones;
      The Quiet Election; Whales in the Harbour; A Strike That Ended Early; Two Comets
    `),
  },
  {
    kind: "audio",
    by: "Ledger Line",
    title: "The Money Behind *",
    about: "Where it comes from, where it goes, and who keeps the receipts",
    levels: ["B2", "C1"],
    tags: ["finance", "business", "podcast"],
    minutes: [19, 31],
    subjects: each(`
      Free Apps; Cut Flowers; Football Shirts; Cheap Flights; Museum Shops; Bottled Water;
      Second-hand Clothes; Hit Songs
    `),
  },
  {
    kind: "audio",
    by: "Night Shelf",
    title: "Bedtime for Grown-ups: *",
    about: "A quiet story in which nothing very bad happens",
    levels: ["A2", "B1"],
    tags: ["story", "podcast"],
    minutes: [14, 26],
    subjects: each(`
      The Lamplighter; A Boat Called Patience; The Library on the Hill; Snow at the Station;
      The Clockmaker's Cat; Three Letters; The Orchard Gate; A Room with Two Doors; The Last Baker;
      Paper Birds
    `),
  },
  {
    kind: "audio",
    by: "Signal and Noise",
    title: "Ask a Machine: *",
    about: "An engineer and a poet argue about what computers should do",
    levels: ["B2", "C1"],
    tags: ["ai", "technology", "conversation"],
    minutes: [24, 38],
    subjects: each(`
      Can It Be Funny?; Who Owns a Voice?; Should It Mark Homework?; Does It Know It Is Wrong?;
      Why Does It Apologise?; Is Small Beautiful?; What Would It Forget?
    `),
  },
  {
    kind: "audio",
    by: "Dust and Ink",
    title: "An Object and Its Century: *",
    about: "History told through one thing at a time",
    levels: ["B2", "C1"],
    tags: ["history", "culture", "podcast"],
    minutes: [16, 28],
    subjects: each(`
      The Safety Pin; The Sewing Machine; A Ration Book; The Pocket Watch; The Typewriter; A Tin of Tea;
      The Umbrella; The Transistor; A Child's Shoe
    `),
  },
  {
    kind: "audio",
    by: "First Steps English",
    title: "Lesson *",
    about: "Slow dialogues for the very first weeks",
    levels: ["A1"],
    tags: ["language-learning", "conversation"],
    minutes: [4, 7],
    subjects: each(`
      1: Hello, I'm Ana; 2: My Family; 3: At the Café; 4: What Time Is It?; 5: My Room; 6: A Red Coat;
      7: On the Bus; 8: I Like Soup; 9: The Weather; 10: See You Tomorrow
    `),
  },
  {
    kind: "audio",
    by: "Third Movement",
    title: "Listen Closely: *",
    about: "One piece of music, taken apart and put together again",
    levels: ["B1", "B2"],
    tags: ["music", "arts", "podcast"],
    minutes: [13, 22],
    subjects: each(`
      The Slow Waltz; Songs for Working; A Trumpet at Midnight; The Drum That Leads; Lullabies;
      Street Organ; The Wrong Note
    `),
  },
  {
    kind: "article",
    by: "The Weekly Reader",
    title: "*",
    about: "",
    levels: ["B1", "B2", "C1"],
    tags: ["society", "culture"],
    minutes: [4, 9],
    subjects: each(`
      The Town That Turned Its Lights Off; In Defence of the Long Lunch; Nobody Wants the Middle Seat;
      A Short History of Queueing; The Last Handwritten Timetable; Why Libraries Lend Ladders Now;
      What Bus Drivers Know About Cities; The Village with Forty Choirs; How to Lose an Argument Well;
      My Grandmother's Password; The Museum of Almost Nothing; Letters to a House;
      When the River Came Back; A City Learns to Cycle; The Trouble with Perfect Tomatoes;
      Who Still Buys Postcards?
    `),
  },
  {
    kind: "article",
    by: "Elena Marsh",
    title: "*",
    about: "Science for people who like to know how we know",
    levels: ["B2", "C1"],
    tags: ["science", "health"],
    minutes: [6, 12],
    subjects: each(`
      Sleep Is Not a Luxury; The Gut Remembers; Counting Every Tree on Earth;
      A Vaccine's First Hundred Days; What Ice Can Tell Us; The Physics of a Good Cup of Tea;
      Listening to Earthquakes; Why Old Cells Refuse to Leave; The Loneliest Whale; How Bees Vote
    `),
  },
  {
    kind: "web_page",
    by: "Kitchen Table Startup",
    title: "*",
    about: "Notes from founders who are still at it",
    levels: ["B1", "B2"],
    tags: ["startup", "business"],
    minutes: [3, 8],
    subjects: each(`
      We Raised Our Prices and Nobody Left; The Feature We Should Never Have Built; Hiring Slowly;
      Our First Hundred Customers, One by One; A Calm Company Is a Choice; How We Say Sorry;
      Meetings We Deleted; What the Spreadsheet Could Not Tell Us
    `),
  },
  {
    kind: "web_page",
    by: "Open Trails",
    title: "Walking *",
    about: "Routes, weather and where to find soup",
    levels: ["A2", "B1"],
    tags: ["travel", "sports", "nature"],
    minutes: [3, 6],
    subjects: each(`
      the Chalk Cliffs; Around a Volcano; the Old Salt Road; Home from Work; the Three Lakes;
      through Cork Forests; the Island in One Day; with a Dog Who Hates Rain
    `),
  },
  {
    kind: "document",
    by: "Common Sense Guides",
    title: "A Plain Guide to *",
    about: "",
    levels: ["B1", "B2"],
    tags: ["education", "daily-life", "tutorial"],
    minutes: [8, 18],
    subjects: each(`
      Renting a Flat; Your First Contract; Health Insurance; Giving a Speech; Bicycle Repair;
      Writing a Complaint; Houseplants; Job Interviews; Train Travel
    `),
  },
  {
    kind: "video",
    by: "Low Water",
    title: "Around * on Foot",
    about: "An afternoon walk along a coast, told by the people met on it",
    levels: ["B1", "B2"],
    tags: ["travel", "nature", "documentary"],
    minutes: [14, 27],
    subjects: each(`
      Skye; the Bay of Kotor; Jeju; Brittany; the Lofoten Islands; Gozo; Cape Breton; Madeira;
      the Wadden Sea; Hokkaido; Anglesey; the Azores
    `),
  },
  {
    kind: "video",
    by: "Ground Floor",
    title: "Who Lives at *?",
    about: "One front door, one household and an honest cup of tea",
    levels: ["A2", "B1"],
    tags: ["daily-life", "relationships", "conversation"],
    minutes: [9, 18],
    subjects: each(`
      Number 4, Mill Lane; the Blue Houseboat; the Old Fire Station; Flat 12b; the Lighthouse;
      a Converted Bus; the Top of the Hill; the House without Stairs; the Last Farm in Town;
      the Room above the Bakery
    `),
  },
  {
    kind: "video",
    by: "Odd Measure",
    title: "What If *?",
    about: "A physicist takes a silly question seriously",
    levels: ["B2", "C1"],
    tags: ["science", "entertainment"],
    minutes: [8, 15],
    subjects: each(`
      Rain Fell Upwards; the Moon Were Closer; Sound Were Slower; Nobody Slept; Ice Sank;
      Days Lasted Thirty Hours; We Could See Radio; Trees Could Walk; Gravity Took a Day Off;
      Everybody Jumped at Once; Salt Ran Out
    `),
  },
  {
    kind: "video",
    by: "Second Half",
    title: "The Match That Changed *",
    about: "Sport without the shouting: one game and what came after it",
    levels: ["B1", "B2"],
    tags: ["sports", "history", "documentary"],
    minutes: [16, 29],
    subjects: each(`
      a Village; the Rules; Women's Football; a Friendship; the Weather Report; a Prison; Table Tennis;
      the Long Jump; a Whole Generation; the Offside Line
    `),
  },
  {
    kind: "video",
    by: "Bench and Vice",
    title: "Mending *",
    about: "Something broken arrives; something useful leaves",
    levels: ["A2", "B1"],
    tags: ["tutorial", "arts", "daily-life"],
    minutes: [11, 22],
    subjects: each(`
      a Rocking Chair; Grandfather's Radio; a Leather Suitcase; the School Bell; a Kite; Two Umbrellas;
      a Toy Train; the Garden Gate; a Music Box; an Old Atlas; a Pair of Boots; the Kitchen Table
    `),
  },
  {
    kind: "video",
    by: "Reel Thinking",
    title: "The Scene with *",
    about: "One minute of film, watched slowly with its maker",
    levels: ["B2", "C1"],
    tags: ["film-tv", "arts"],
    minutes: [10, 19],
    subjects: each(`
      the Empty Chair; No Music; the Broken Lift; Two Endings; the Yellow Coat; the Dog That Improvised;
      a Thousand Extras; the Whisper; the Longest Take; Rain That Was Not Planned
    `),
  },
  {
    kind: "video",
    by: "Start Small",
    title: "We Opened *",
    about: "Founders show the first year's books, mistakes included",
    levels: ["B1", "B2"],
    tags: ["startup", "business", "career"],
    minutes: [13, 24],
    subjects: each(`
      a Repair Café; a Bicycle Courier; a Tiny Publisher; a Soup Van; an Online Choir;
      a School for Grandparents; a Seed Library; a Noodle Bar; a Cinema with Nine Seats;
      a Shop That Sells Time
    `),
  },
  {
    kind: "video",
    by: "Level Two",
    title: "Learning to *",
    about: "A complete beginner gets thirty days and a patient teacher",
    levels: ["A2", "B1"],
    tags: ["personal-growth", "vlog"],
    minutes: [9, 16],
    subjects: each(`
      Juggle; Swim at Forty; Bake Rye Bread; Whistle; Draw Hands; Sail; Play the Cello; Tango; Read Maps;
      Lay Bricks; Hold a Handstand; Speak in Public
    `),
  },
  {
    kind: "video",
    by: "Pixel Garden",
    title: "Why We Still Play *",
    about: "Game designers on the ideas that never got old",
    levels: ["B1", "B2"],
    tags: ["gaming", "technology"],
    minutes: [12, 21],
    subjects: each(`
      Chess; Hide and Seek; Falling Blocks; Text Adventures; Pinball; Card Games; Farming Games;
      Crosswords; Racing Games
    `),
  },
  {
    kind: "audio",
    by: "The Wrong Room",
    title: "A Stranger at *",
    about: "Short crime stories with tea, trains and very little blood",
    levels: ["B1", "B2"],
    tags: ["story", "entertainment", "podcast"],
    minutes: [18, 33],
    subjects: each(`
      the Piano; Breakfast; Platform Nine; the Chess Club; the Reading Room; Low Tide; the Village Fête;
      the Observatory; the Auction; the Back Door; the Rehearsal; the Weather Station
    `),
  },
  {
    kind: "audio",
    by: "Kitchen Politics",
    title: "Why * Matter",
    about: "Two neighbours who vote differently keep talking",
    levels: ["B2", "C1"],
    tags: ["politics", "society", "conversation"],
    minutes: [21, 34],
    subjects: each(`
      Bus Lanes; School Dinners; Border Rivers; Street Names; Public Benches; Budgets; Pavements;
      Town Halls; Fishing Rights; Minimum Wages; Census Forms
    `),
  },
  {
    kind: "audio",
    by: "Soft Landing",
    title: "Ten Minutes of *",
    about: "Breathing, listening and nothing to get right",
    levels: ["A2", "B1"],
    tags: ["health", "personal-growth", "podcast"],
    minutes: [9, 12],
    subjects: each(`
      Rain; Counting; Slow Steps; Distant Bells; Warm Hands; Evening Light; One Good Thing; Letting Go;
      Quiet Streets; the Sea; Paper and Pencil; Almost Silence
    `),
  },
  {
    kind: "audio",
    by: "Sounds Like English",
    title: "The Trouble with *",
    about: "Pronunciation and grammar, one stubborn problem at a time",
    levels: ["A2", "B1", "B2"],
    tags: ["language-learning", "education", "podcast"],
    minutes: [7, 13],
    subjects: each(`
      “The”; Silent Letters; the Present Perfect; “Th”; Phrasal Verbs; Word Stress; “Would”; Plurals;
      Small Words; Question Tags; Linking Sounds; “Get”; Articles; Reported Speech
    `),
  },
  {
    kind: "audio",
    by: "Open Question",
    title: "Can We *?",
    about: "A philosopher, a guest and a question without an exit",
    levels: ["C1", "C2"],
    tags: ["philosophy", "talk", "podcast"],
    minutes: [28, 45],
    subjects: each(`
      Forgive Strangers; Own a Mountain; Promise for Others; Know What Bats Feel; Be Wrong on Purpose;
      Step in the Same River; Deserve Luck; Trust a Map; Regret the Future; Be Kind by Accident
    `),
  },
  {
    kind: "audio",
    by: "Long Distance",
    title: "Letters from *",
    about: "Two old friends write to each other and read the answers aloud",
    levels: ["B1", "B2"],
    tags: ["relationships", "travel", "story"],
    minutes: [12, 20],
    subjects: each(`
      Ulan Bator; a Night Shift; the Southern Hemisphere; a Lighthouse; the Maternity Ward; Patagonia;
      the Third Floor; Ljubljana; a Research Ship; the Train to Perth
    `),
  },
  {
    kind: "audio",
    by: "Bright Sparks",
    title: "The First *",
    about: "Inventions, their quarrels and the people left out of the story",
    levels: ["B1", "B2"],
    tags: ["technology", "history", "podcast"],
    minutes: [15, 25],
    subjects: each(`
      Telephone Call; Zip; Electric Kettle; Traffic Light; Elevator; Wristwatch; Weather Forecast;
      Photograph of a Cat; Crossword; Escalator; Paper Bag; E-mail
    `),
  },
  {
    kind: "audio",
    by: "Morning Paper Club",
    title: "Five Words for *",
    about: "The words behind this week's headlines, slowly",
    levels: ["A2", "B1"],
    tags: ["news", "language-learning", "podcast"],
    minutes: [6, 10],
    subjects: each(`
      an Election; a Storm; the Economy; a Trial; a Strike; the Climate; a Discovery; the Olympics;
      a Budget; a Peace Talk; a Recall; a Heatwave
    `),
  },
  {
    kind: "article",
    by: "Field and Harbour",
    title: "*",
    about: "Reports from places with more weather than people",
    levels: ["B1", "B2"],
    tags: ["nature", "society"],
    minutes: [5, 10],
    subjects: each(`
      The Island That Counts Its Sheep Twice; A School with Three Pupils; The Ferry Is Late Again;
      How to Read a Hedge; What the Lighthouse Keeper Kept; Frost Warnings; The Last Herring Summer;
      A Field Guide to Gates; Where the Road Gives Up; The Village That Bought Its Pub;
      Notes from a Wet July; Why Geese Fly in Letters
    `),
  },
  {
    kind: "article",
    by: "Marginal Notes",
    title: "*",
    about: "Essays about books, by people who write in them",
    levels: ["C1", "C2"],
    tags: ["literature", "arts"],
    minutes: [7, 14],
    subjects: each(`
      In Praise of the Unfinished; The Second Reading; Characters Who Deserved Better; On Borrowed Books;
      A Comma Saved My Life; The Villain's Point of View; Reading in Bed; What Translators Hear;
      First Sentences; Against the Happy Ending; The Footnote as Revenge
    `),
  },
  {
    kind: "article",
    by: "Desk Lamp",
    title: "*",
    about: "Short reads about work that end before the coffee does",
    levels: ["B1", "B2"],
    tags: ["career", "productivity"],
    minutes: [3, 7],
    subjects: each(`
      The Meeting That Was an E-mail; How to Say No on a Tuesday; Your Calendar Is Lying;
      One List Is Enough; The Two-Minute Apology; What New Colleagues Notice; Leave at Five;
      The Art of the Handover; A Kinder Deadline; Write It Down Badly First; Ask the Quiet One;
      The Friday Tidy
    `),
  },
  {
    kind: "web_page",
    by: "Curious Atlas",
    title: "Why * Looks Like That",
    about: "Maps, and the arguments they settled",
    levels: ["B1", "B2"],
    tags: ["history", "travel", "education"],
    minutes: [4, 8],
    subjects: each(`
      the Straight Border; the Border in a Library; the City with Two Names; the Lake That Moves;
      the Crooked Street; the Island Nobody Wanted; the Time Zone with a Bend; the Street Grid;
      the Diagonal Canal; the Town in Two Countries
    `),
  },
  {
    kind: "web_page",
    by: "Little Lab",
    title: "Try This: *",
    about: "Experiments for a kitchen table and one patient adult",
    levels: ["A2", "B1"],
    tags: ["science", "tutorial"],
    minutes: [3, 6],
    subjects: each(`
      A Paper Bridge; Red Cabbage Colours; The Slow Marble; A Candle Seesaw; Sugar Crystals;
      A Straw Flute; Floating Eggs; A Cardboard Camera; The Magic Coin; Rain in a Jar; A Potato Clock
    `),
  },
  {
    kind: "document",
    by: "Plain Law",
    title: "Your Rights When *",
    about: "Checked by lawyers, written for everybody else",
    levels: ["B2", "C1"],
    tags: ["society", "finance", "education"],
    minutes: [7, 15],
    subjects: each(`
      a Flight Is Cancelled; You Rent a Room; Something Breaks; You Work Nights; a Parcel Is Lost;
      You Change Your Mind; a Neighbour Is Loud; You Sign Online; You Are Ill at Work
    `),
  },
  {
    kind: "video",
    by: "巷口录像",
    title: "*的一天",
    about: "跟着一个普通人，从早上走到晚上",
    levels: ["A2", "B1"],
    tags: ["daily-life", "vlog"],
    minutes: [8, 15],
    subjects: each(`
      早点摊老板; 地铁司机; 小学老师; 夜班护士; 旧书店店主; 茶园工人; 快递员; 修鞋师傅
    `),
    language: "chinese",
  },
  {
    kind: "audio",
    by: "慢慢说",
    title: "*，慢慢说",
    about: "用简单的中文聊一件小事",
    levels: ["A1", "A2"],
    tags: ["language-learning", "conversation"],
    minutes: [5, 9],
    subjects: each(`
      天气; 我的家; 买水果; 坐火车; 做饭; 周末; 打电话; 过生日
    `),
    language: "chinese",
  },
  {
    kind: "video",
    by: "小さな工房",
    title: "*をつくる",
    about: "職人の手もとを静かに見つめる十分間",
    levels: ["B1", "B2"],
    tags: ["arts", "documentary"],
    minutes: [9, 14],
    subjects: each(`
      傘; 湯のみ; 木の匙; 和紙; 箒; 風鈴; 包丁; 畳
    `),
    language: "japanese",
  },
  {
    kind: "audio",
    by: "ゆっくり日本語",
    title: "*の話",
    about: "やさしい日本語で、身近なことをひとつ",
    levels: ["A1", "A2"],
    tags: ["language-learning", "daily-life"],
    minutes: [5, 8],
    subjects: each(`
      朝ごはん; 電車; 雨の日; 犬の散歩; 引っ越し; お弁当; 夏休み; 銭湯
    `),
    language: "japanese",
  },
];
