/** What the log of Skerrin Rock is put together from. The numbers of entries share no divisor with the steps through them. */
export const logbookParts = {
  beginning:
    "Skerrin Rock is eleven minutes long and four minutes wide, if you walk slowly. It has one lighthouse, one house, one tree, and, for the year that this log describes, one keeper. The light had been automatic for twenty years when the harbour office decided that somebody should live there again, to look after the walls, count the birds, and answer the radio. I was between jobs and good at being alone. This is what I wrote down, every evening, before I went up to see that the lamp was burning.",
  end: "The boat came at ten with the new keeper, a tall young woman with two cats and a cello. I showed her the pump, the good chair, and the stair that creaks. Then I gave her this book. She asked what she should write in it. “The weather,” I said. “The rest comes by itself.”",
  months: [
    {
      name: "January",
      opening:
        "The year began in the dark, which is how years begin here. For the first three weeks I slept badly, ate too much toast, and talked to the kettle. By the end of the month the kettle had started to make sense.",
    },
    {
      name: "February",
      opening:
        "February is the shortest month everywhere except on a rock. The supply boat missed two Fridays in a row, and I learned how many different meals can be made out of rice, onions and hope.",
    },
    {
      name: "March",
      opening:
        "In March the light came back, a few minutes more each evening, like a shy guest who stays a little longer at every visit. The first gulls chose their places on the south wall and defended them with great noise.",
    },
    {
      name: "April",
      opening:
        "Everything on the island that could grow began to grow, which is to say, some grass and the tree. I planted potatoes in an old bathtub and was prouder of them than of anything I had done in an office.",
    },
    {
      name: "May",
      opening:
        "Visitors! The harbour office sent a painter, an engineer and, by mistake, a wedding photographer. For one week there were four people at my table, and afterwards the silence needed some time to settle again.",
    },
    {
      name: "June",
      opening:
        "The nights in June are so short that the lamp hardly warms up. I read outside until eleven, and woke at four because the sun was standing on my face.",
    },
    {
      name: "July",
      opening:
        "Sailing boats everywhere. They wave, and I wave back, and each of us thinks that the other one has the better life. On most days in July, I think that I win.",
    },
    {
      name: "August",
      opening:
        "A hot and lazy month. The young birds left the nests one after another, some of them with elegance. The water tank ran low, and I washed my shirts in the sea, which keeps them clean but stiff as boards.",
    },
    {
      name: "September",
      opening:
        "Overnight the air changed its smell. The swallows used my washing line as a waiting room and then, one morning, it was empty. I took in the chairs.",
    },
    {
      name: "October",
      opening:
        "The first real storm lasted two days. I had been told about the noise, but not that the whole tower hums, low and steady, like somebody thinking. It is not an unfriendly sound.",
    },
    {
      name: "November",
      opening:
        "Fog, and then more fog. In fog a lighthouse keeper is at last what people imagine: a person in a thick sweater who listens. I listened, and sometimes somebody out there was glad of it.",
    },
    {
      name: "December",
      opening:
        "Twelve months are enough to learn a small place by heart. I could now walk from the house to the tower with my eyes shut, and one night, when the torch failed, I had to.",
    },
  ],
  weather: [
    "Wind south-west, fresh, with a grey sky that promised rain and kept its promise at noon.",
    "A calm morning, the sea as flat as a plate, and every sound travelled a mile.",
    "Wind north, strong enough to lean on.",
    "Thin cloud, a pale sun, and long slow waves from a storm that somebody else had.",
    "Rain from breakfast until bedtime, not heavy, only very patient.",
    "Clear and cold; I could count the windows of the hotel on the mainland.",
    "Wind west and rising, white horses as far as the second buoy.",
    "Warm for the season, with a soft haze that took away the horizon.",
    "Fog until eleven, then sunshine so sudden that it felt like a joke.",
    "Heavy showers with blue gaps between them, and three rainbows before lunch.",
    "Wind east, dry and thin, the kind that finds the one hole in a glove.",
    "A still, heavy day, and thunder somewhere behind the hills in the evening.",
    "Bright sun, small clouds, a light breeze: weather from a children's book.",
    "The glass fell all day and I tied down everything that I would miss.",
    "Wind south, gentle, smelling of cut grass from fields that I cannot see.",
    "Hail at nine, sun at ten, hail at eleven, and then the day gave up trying.",
  ],
  passing: [
    "Two trawlers went out before six and came home low in the water.",
    "The mail boat passed and sounded her horn, though she had nothing for me.",
    "No ships at all, which always makes the sea look larger.",
    "A yellow tanker stood off the point until the tide turned.",
    "Nine sailing boats in a race; the last one was having the best time.",
    "The ferry was forty minutes late, and then so was everybody on the radio.",
    "A tug pulled a crane past the island, very slowly, like a dog with a stick that is too long.",
    "Three kayaks landed on the small beach to ask whether this was the other island.",
    "One cargo ship, bound north, so far out that she was only a thought.",
    "The coastguard came close to say good morning and to borrow a tin opener.",
    "A fishing boat circled the buoy all afternoon and caught, I believe, the buoy.",
    "The research ship anchored in the bay and lowered something on a long wire.",
    "A grey navy vessel passed without a word, as they do.",
  ],
  chores: [
    "Cleaned the lens with a soft cloth and cold tea, which works better than anything in a bottle.",
    "Painted the north door, and then painted it again after a gull had walked across it.",
    "Carried eleven buckets of coal up from the landing.",
    "Mended the pump with a piece of an old boot.",
    "Swept the tower from top to bottom: one hundred and twelve steps, two dead moths, one button.",
    "Checked the batteries, wrote down the numbers, and compared them with last week's.",
    "Baked bread, which rose on one side only, like the island itself.",
    "Repaired the fence that keeps nothing in and nothing out.",
    "Oiled the hinges of every window that still has hinges.",
    "Counted the nests on the south wall and lost my place at thirty-one.",
    "Washed the blankets and had to catch one of them at the very edge of the rock.",
    "Wrote the monthly report for the harbour office, who like short sentences.",
    "Cut my own hair with the help of a spoon for a mirror.",
    "Sorted the tins by colour, because the labels had come off in the damp.",
    "Put new string on the old fishing rod, and new hope on the old hook.",
    "Cleared the gutter, where a small and well-organised garden had begun.",
    "Tested the fog horn and apologised to the birds.",
    "Dug the potatoes out of the bathtub: fourteen, of which two were stones.",
    "Sharpened every knife in the house, then cut my thumb on an envelope.",
    "Polished the brass plate that says who built the tower, and when, and for how much.",
    "Moved the table to the other window, and found that I had moved my whole day with it.",
    "Patched the roof of the shed between two showers, mostly during the second one.",
    "Replaced the bulb in the hall, which had been burning since before my time.",
    "Read the instructions for the new radio, and then, more usefully, the ones for the old radio.",
    "Hung the washing, took it in, hung it, took it in.",
  ],
  company: [
    "A seal watched me work for an hour and left without an opinion.",
    "The cat that does not belong to me brought a fish that does not belong to her.",
    "Moira on the radio told me the whole story of her cousin's wedding, and then, after a short pause for breath, the story of the cake.",
    "A tired racing pigeon slept on the coat rack and left at dawn, late for something.",
    "The harbour master called to ask if I was well, and stayed on the line because he was not.",
    "Two porpoises went by, side by side, like people on their way home from the cinema.",
    "A boy of about nine came with the supply boat and asked better questions than the engineers.",
    "A letter from my sister: four pages about her garden and one line about herself, which was the important one.",
    "The old keeper visited, touched every door handle, and said that the stairs had grown.",
  ],
  thoughts: [
    "I used to think that quiet was the absence of something.",
    "Supper was soup, and the soup was yesterday's, and it was better.",
    "When nobody hurries you, you find out how fast you really are.",
    "I have stopped looking at the clock; I look at the gulls, who know when the boats come in.",
    "Tried to remember the name of my street in the city, and needed a minute.",
    "It is surprising how seldom one needs a second plate.",
    "Lamp lit at dusk, all in order, and a moth the size of a playing card.",
    "If you say good night to a tower every evening, it begins to feel rude not to.",
    "I wrote a list of the things that I miss, and it was shorter than the shopping list.",
    "Went to bed early with a book about deserts.",
    "The sea was doing its one trick, over and over, and I watched it over and over.",
    "Learned three new words from the dictionary and used all of them on the cat.",
    "Somebody on the mainland was dancing; I could see the lights go on and off in time.",
    "There is a right way to sit on every rock, and it takes about a month to find it.",
    "Tonight the beam caught the rain, and for a moment the whole sky had corners.",
    "I am better at waiting than I was, and worse at small talk.",
    "A good day: nothing broke, nothing leaked, and the bread was eaten while it was warm.",
    "I thought about the people who built this place, and hoped that somebody had made them soup.",
    "The stars came out all at once, like a question from the back of the class.",
    "Slept in the chair and woke with the pattern of the cushion on my face.",
    "I keep finding my glasses in places where I have no memory of being clever.",
    "Every window here shows the same sea, and no two of them agree about it.",
    "Decided to learn the cello, then remembered that I do not have a cello.",
    "The loudest thing on the island tonight is my pencil.",
    "If I ever write a book, it will have weather in it.",
    "Drank my tea on the top step, with the warm lamp behind me and everything else in front.",
    "It turns out that one can be homesick for a place while standing in it.",
    "I sang on the stairs, where every voice sounds as if it had been to a good school.",
    "Nothing happened today, and I would not have missed it.",
  ],
};
