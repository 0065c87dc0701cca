/** The review guide in English. The other languages have exactly its keys. */
export const english = {
  title: "FSRS study guide",
  subtitle: "Recall first, rate honestly, and Brimvex schedules the next review.",
  whatTitle: "What is FSRS?",
  what: "FSRS stands for Free Spaced Repetition Scheduler. From how you rated a card before, and from the time that passed between its reviews, it estimates when you are likely to forget the card. The next review is placed shortly before that.",
  whyTitle: "Why Brimvex uses it",
  foundation:
    "Spaced repetition is one of the key methods in Gabriel Wyner’s book on learning languages, Fluent Forever: you meet a word again just as it begins to fade. Brimvex does this for every word and sentence that you save, and works out the dates for you.",
  why: {
    adapt: {
      title: "Each card keeps its own rhythm",
      body: "An easy word soon waits for weeks. A difficult one comes back within days. There is no fixed timetable that has to suit them all.",
    },
    effort: {
      title: "Your time goes where it helps",
      body: "You spend little time on what you know well, and more on what is about to slip away.",
    },
    simple: {
      title: "You recall and rate, nothing else",
      body: "You don’t plan any reviews. One honest press after each card is all that the schedule needs.",
    },
  },
  retention:
    "Reviews are timed for a retention of 90%: when a card falls due, you have about nine chances in ten of recalling it. This is a target, not a guarantee.",
  howTitle: "A round in four steps",
  steps: {
    choose: {
      title: "Start a round",
      body: "Open Today’s study for the daily plan, or press Learn new words for a wordbook.",
    },
    recall: {
      title: "Try to recall",
      body: "Look at the word and say its meaning to yourself before you show the answer. The effort of remembering is what makes the memory last.",
    },
    rate: {
      title: "Rate what you recalled",
      body: "Compare your answer with the card and choose the button that fits. Rate your memory, not your mood.",
    },
    return: {
      title: "Come back when cards fall due",
      body: "Some cards return after a few minutes, others after days or months. The plan shows what is waiting.",
    },
  },
  entryTitle: "Where to start",
  dailyTitle: "Today’s study",
  dailyBody:
    "The daily plan brings short-term steps and reviews that are due first, then new cards. New words come from your notebook; the wordbook that you selected fills the places that are left.",
  bookTitle: "Learn new words from a wordbook",
  bookBody:
    "A round takes 10 words of that wordbook that you haven’t learned, or fewer when fewer are left. Their short-term steps belong to the same round. Later reviews come through the daily plan.",
  firstRating:
    "Saving a word, selecting a wordbook or showing an answer is not studying yet. A word’s schedule starts with its first saved rating, which also changes its status to Learning. Words that you leave unrated stay new.",
  ratingTitle: "Which rating should I choose?",
  simpleTitle: "By default there are two buttons:",
  ratings: {
    again: {
      title: "Forgot",
      body: "You couldn’t recall the meaning, or what you recalled was wrong. The card comes back within minutes.",
    },
    good: {
      title: "Remembered",
      body: "You recalled the meaning before you saw the answer, even if it took a moment.",
    },
    hard: {
      title: "Hard",
      body: "You recalled it, but only with great effort or with some doubt.",
    },
    easy: {
      title: "Easy",
      body: "You knew it at once, without thinking.",
    },
  },
  fullTitle: "Four buttons",
  fullBody:
    "If you want to rate more finely, switch to four buttons in Learning preferences. Your progress stays as it is, whichever you use.",
  hardTip:
    "If you recalled nothing, choose Forgot, not Hard: Hard counts as remembered. The time under each button shows when the card would come back.",
  planTitle: "The daily plan",
  planBody: "New cards and reviews have a goal each. A goal is not a limit: you can always study more.",
  planExample:
    "If your goal is 20 new cards and you study 10 more, today shows 30/20. Tomorrow’s goal is still 20.",
  planTip:
    "A goal of 0 only means that no cards are chosen for you; you can still study whenever you like. If reviews pile up, lower the goal for new cards for a while.",
  faqTitle: "Common questions",
  faq: {
    repeat: {
      question: "Why does the same word come back after a few minutes?",
      answer:
        "New words and words that you have just forgotten get some short practice before their reviews move days apart. Ten cards can therefore take more than ten answers. If a step is still waiting, the round shows when to come back.",
    },
    states: {
      question: "What is the difference between Learning and Mastered?",
      answer:
        "Learning covers everything in practice: new cards, long-term reviews and cards that you are learning again. Mastered cards are left out of daily study. No rating makes a card mastered; only you do, with Mark mastered.",
    },
    long: {
      question: "The next review is months away. Is that a mistake?",
      answer:
        "No. Intervals depend on the card and on your ratings; there is no fixed sequence of 1, 3 and 7 days. Rate honestly and come back when the card is due.",
    },
    late: {
      question: "I missed a day. Do I have to start again?",
      answer:
        "No. Just go on with the cards that are due. The next rating takes into account how much time has really passed. You can finish today’s plan without clearing the whole backlog.",
    },
    day: {
      question: "When does a new day start, and what does Skip today do?",
      answer:
        "A learning day starts at 04:00 in the study time zone of your account. Skip today hides a card that you are learning until the next learning day. It is not a rating and leaves the card’s schedule alone. If you change the time zone, the settings show when the change takes effect.",
    },
  },
  sourcesTitle: "Further reading",
  sourcesNote:
    "These pages explain spaced repetition, FSRS and answer buttons in general. This guide describes how Brimvex works today.",
  sources: {
    fluentForever: "Gabriel Wyner: Fluent Forever (publisher’s page)",
    fsrs: "FSRS settings and desired retention",
    ratings: "Studying and the answer buttons",
    faq: "Frequently asked questions about FSRS",
  },
  diagrams: {
    flow: {
      title: "From saved to scheduled",
      new: {
        title: "New",
        body: "A saved word stays new until you have rated it, even if you leave the round halfway.",
      },
      first: {
        title: "First rating",
        body: "Forgot or Remembered: either one starts the learning. The word now counts as one of today’s new cards, once only.",
      },
      learning: {
        title: "Learning",
        body: "First there may be short steps a few minutes apart, then reviews days apart.",
      },
      repeat:
        "Due → recall and rate → next review scheduled. The card stays in Learning, whatever you answer.",
      masteredTitle: "Mastered",
      mastered:
        "Mastered cards stand apart from daily reviews, and no rating makes a card mastered. A mastered card returns to Learning only when you learn it again and save a rating, which counts toward today’s reviews.",
    },
    entry: {
      title: "Example: how words are chosen",
      daily: "Today’s study: your goal is 20 new cards, and 5 are done",
      remaining: "15 places are left for new words:",
      notebook: "new words from your notebook",
      fill: "words from the selected wordbook",
      order: "Order of a round: short-term steps that are due, then other due reviews, then new words.",
      book: "Learn new words from a wordbook",
      ten: "words that you haven’t learned, or as many as are left",
      extra:
        "You can start such a round even when the daily plan is done. It also continues the short-term steps of its words.",
      shared: "Both ways count toward today’s progress.",
    },
    rating: {
      title: "Example: a study card",
      question: "Before the answer",
      answer: "After the answer",
      prompt: "What does it mean?",
      meaning: "to leave someone or something for good; to give up",
      reveal: "Show answer",
      againTime: "1 minute",
      goodTime: "10 minutes",
      note: "This is only a picture, so you can’t rate it here. The times are examples; the real buttons show each card’s own next interval.",
    },
    day: {
      title: "Example: a new day at 04:00",
      subtitle:
        "A learning day starts at 04:00 in your study time zone. Here is a short step that crosses it:",
      before: {
        time: "03:55",
        body: "You rate a card and get a 10-minute step. It is still the previous learning day.",
      },
      boundary: {
        time: "04:00",
        body: "The new learning day starts, and the step is due at once.",
      },
      after: {
        time: "04:05",
        body: "The ten minutes would end now, but you don’t have to wait for them.",
      },
      result:
        "If you rate the card after 04:00, it counts toward the new day’s reviews, not toward its new cards.",
      long: "The same holds for days: a card rated at 22:00 with an interval of one day is due at 04:00 of the next learning day. Due means that it is ready, not that you have to be there at that time.",
    },
  },
};
