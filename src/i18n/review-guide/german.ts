/*
 * Supplies the German wording of the guide that explains spaced repetition, the rating buttons and
 * the daily plan. It is data alone: nothing here computes or looks anything up, so a number in a
 * sentence, such as the 10 words of a round or the 04:00 start of a day, stays as written until
 * someone edits it. The type import ties the object to the shape of the English guide, which makes
 * a forgotten or misspelt key a compile error, while a wrong statement passes unnoticed. Short
 * labels, long answers and the captions of the example diagrams sit in the same tree and repeat
 * each other's terms.
 */
import type { ReviewGuide } from "./review-guide";

/**
 * Status and button names such as „Wird gelernt“ or „Vergessen“ are quoted inside many sentences,
 * so a renamed label must be changed in all of them. The worked examples have to keep adding up: a
 * goal of 20 with 5 done leaves 15 places, 20 cards and 10 more read 30/20, and 03:55 plus 10
 * minutes is 04:05, which lies past the 04:00 boundary and makes the exercise due at 04:00. The
 * inner quotation marks are typographic; a straight double quote in their place would end the
 * string.
 */
export const german: ReviewGuide = {
  title: "Lernen mit FSRS",
  subtitle: "Erst erinnern, dann ehrlich bewerten. Die nächste Wiederholung plant Brimvex.",
  whatTitle: "Was ist FSRS?",
  what: "FSRS steht für „Free Spaced Repetition Scheduler“. Aus deinen bisherigen Bewertungen einer Karte und der Zeit zwischen den Wiederholungen schätzt es, wann du sie wahrscheinlich vergisst. Kurz davor liegt die nächste Wiederholung.",
  whyTitle: "Warum Brimvex damit plant",
  foundation:
    "Wiederholen in wachsenden Abständen gehört zu den wichtigsten Methoden in Gabriel Wyners Buch über das Sprachenlernen, „Fluent Forever“: Du begegnest einem Wort wieder, wenn es gerade zu verblassen beginnt. Brimvex macht das mit jedem Wort und jedem Satz, den du speicherst, und rechnet die Termine für dich aus.",
  why: {
    adapt: {
      title: "Jede Karte hat ihr eigenes Tempo",
      body: "Ein leichtes Wort ruht bald wochenlang, ein schwieriges kommt nach wenigen Tagen zurück. Einen festen Plan, der für alle passen muss, gibt es nicht.",
    },
    effort: {
      title: "Zeit dort, wo sie hilft",
      body: "Was du gut kannst, kostet wenig Zeit. Mehr bekommt, was dir gerade entgleitet.",
    },
    simple: {
      title: "Nur erinnern und bewerten",
      body: "Du planst keine Wiederholungen. Ein ehrlicher Druck auf eine Taste nach jeder Karte genügt.",
    },
  },
  retention:
    "Die Abstände zielen auf 90 % Behalten: Wird eine Karte fällig, erinnerst du dich in etwa neun von zehn Fällen. Das ist ein Ziel, keine Garantie.",
  howTitle: "Eine Runde in vier Schritten",
  steps: {
    choose: {
      title: "Eine Runde beginnen",
      body: "„Heute lernen“ öffnet den Tagesplan, „Neue Wörter lernen“ eine Runde aus deiner Vokabelliste.",
    },
    recall: {
      title: "Selbst erinnern",
      body: "Sag dir die Bedeutung im Kopf, bevor du die Antwort ansiehst. Gerade die Mühe des Erinnerns sorgt dafür, dass ein Wort haften bleibt.",
    },
    rate: {
      title: "Das Erinnern bewerten",
      body: "Vergleiche deine Antwort mit der Karte und wähle die passende Taste. Bewerte dein Gedächtnis, nicht deine Laune.",
    },
    return: {
      title: "Wiederkommen, wenn Karten fällig sind",
      body: "Manche Karten kommen nach Minuten zurück, andere nach Tagen oder Monaten. Was noch wartet, steht im Plan.",
    },
  },
  entryTitle: "Wo fange ich an?",
  dailyTitle: "Heute lernen",
  dailyBody:
    "Der Tagesplan bringt zuerst fällige kurze Übungen und Wiederholungen, danach neue Karten. Neue Wörter kommen aus deinen Notizen; freie Plätze füllt die gewählte Vokabelliste.",
  bookTitle: "Neue Wörter aus einer Vokabelliste lernen",
  bookBody:
    "Eine Runde nimmt 10 Wörter der Liste, die du noch nicht gelernt hast, oder weniger, wenn weniger übrig sind. Ihre kurzen Übungen gehören zur selben Runde, spätere Wiederholungen zum Tagesplan.",
  firstRating:
    "Ein Wort zu speichern, eine Liste zu wählen oder eine Antwort anzusehen ist noch kein Lernen. Erst mit der ersten gespeicherten Bewertung beginnt der Plan eines Wortes, und sein Status wechselt zu „Wird gelernt“. Wörter ohne Bewertung bleiben neu.",
  ratingTitle: "Welche Bewertung passt?",
  simpleTitle: "Zu Anfang gibt es zwei Tasten:",
  ratings: {
    again: {
      title: "Vergessen",
      body: "Die Bedeutung fiel dir nicht ein oder war falsch. Die Karte kommt nach wenigen Minuten zurück.",
    },
    good: {
      title: "Gewusst",
      body: "Die Bedeutung fiel dir ein, bevor du die Antwort gesehen hast, auch wenn es einen Moment gedauert hat.",
    },
    hard: { title: "Schwer", body: "Sie fiel dir ein, aber nur mit großer Mühe oder mit Zweifeln." },
    easy: { title: "Leicht", body: "Du wusstest es sofort, ohne nachzudenken." },
  },
  fullTitle: "Vier Tasten",
  fullBody:
    "Wer feiner bewerten will, stellt unter „Lernen anpassen“ auf vier Tasten um. Dein Lernstand bleibt dabei erhalten.",
  hardTip:
    "Ist dir nichts eingefallen, wähle „Vergessen“ und nicht „Schwer“: „Schwer“ zählt als gewusst. Die Zeit unter einer Taste zeigt, wann die Karte dann wiederkäme.",
  planTitle: "Der Tagesplan",
  planBody:
    "Für neue Karten und für Wiederholungen gibt es je ein Ziel. Ein Ziel ist keine Grenze: Mehr lernen kannst du immer.",
  planExample:
    "Ist dein Ziel 20 neue Karten und du lernst noch 10 weitere, steht heute 30/20 da. Morgen gilt wieder das Ziel 20.",
  planTip:
    "Beim Ziel 0 wählt der Plan nur keine Karten mehr für dich aus; lernen kannst du trotzdem jederzeit. Stauen sich die Wiederholungen, senke eine Weile das Ziel für neue Karten.",
  faqTitle: "Häufige Fragen",
  faq: {
    repeat: {
      question: "Warum kommt dasselbe Wort nach ein paar Minuten wieder?",
      answer:
        "Neue und eben vergessene Wörter werden erst kurz geübt, bevor Tage zwischen den Wiederholungen liegen. Zehn Karten können deshalb mehr als zehn Antworten brauchen. Ist die nächste Übung noch nicht fällig, siehst du, wann du wiederkommen kannst.",
    },
    states: {
      question: "Was unterscheidet „Wird gelernt“ und „Gelernt“?",
      answer:
        "„Wird gelernt“ umfasst alles, was du übst: neue Karten, Wiederholungen über lange Zeit und Karten, die du noch einmal lernst. Gelernte Karten kommen im Tagesplan nicht mehr vor. Keine Bewertung macht eine Karte zur gelernten, das tust nur du mit „Als gelernt markieren“.",
    },
    long: {
      question: "Die nächste Wiederholung ist erst in Monaten. Ist das ein Fehler?",
      answer:
        "Nein. Die Abstände hängen von der Karte und deinen Bewertungen ab; eine feste Folge von 1, 3 und 7 Tagen gibt es nicht. Bewerte ehrlich und komm wieder, wenn die Karte fällig ist.",
    },
    late: {
      question: "Ich habe einen Tag ausgelassen. Fange ich von vorn an?",
      answer:
        "Nein. Mach einfach mit den fälligen Karten weiter. Die nächste Bewertung berücksichtigt, wie viel Zeit wirklich vergangen ist. Für den heutigen Plan musst du nicht den ganzen Rückstand abarbeiten.",
    },
    day: {
      question: "Wann beginnt ein neuer Tag, und was macht „Heute überspringen“?",
      answer:
        "Ein Lerntag beginnt um 04:00 Uhr in der Lernzeitzone deines Kontos. „Heute überspringen“ blendet eine Karte, die du gerade lernst, bis zum nächsten Lerntag aus. Das ist keine Bewertung und ändert nichts an ihrem Plan. Änderst du die Zeitzone, steht in den Einstellungen, ab wann sie gilt.",
    },
  },
  sourcesTitle: "Zum Weiterlesen",
  sourcesNote:
    "Diese Seiten erklären das Wiederholen in Abständen, FSRS und Antworttasten allgemein. Diese Anleitung beschreibt, was Brimvex heute kann.",
  sources: {
    fluentForever: "Gabriel Wyner: Fluent Forever (Seite des Verlags)",
    fsrs: "FSRS-Einstellungen und angestrebtes Behalten",
    ratings: "Lernen und Antworttasten",
    faq: "Häufige Fragen zu FSRS",
  },
  diagrams: {
    flow: {
      title: "Vom Speichern bis zum Plan",
      new: {
        title: "Neu",
        body: "Ein gespeichertes Wort bleibt neu, bis du es bewertet hast, auch wenn du die Runde vorher verlässt.",
      },
      first: {
        title: "Erste Bewertung",
        body: "Ob „Vergessen“ oder „Gewusst“: Damit beginnt das Lernen. Das Wort zählt heute als neue Karte, und zwar nur einmal.",
      },
      learning: {
        title: "Wird gelernt",
        body: "Zuerst gibt es kurze Übungen im Abstand von Minuten, dann Wiederholungen im Abstand von Tagen.",
      },
      repeat:
        "Fällig → erinnern und bewerten → nächste Wiederholung geplant. Die Karte bleibt bei „Wird gelernt“, egal, wie du antwortest.",
      masteredTitle: "Gelernt",
      mastered:
        "Gelernte Karten kommen bei den täglichen Wiederholungen nicht vor, und keine Bewertung macht eine Karte zur gelernten. Zurück zu „Wird gelernt“ geht es nur, wenn du sie noch einmal lernst und eine Bewertung speicherst. Das zählt zu den heutigen Wiederholungen.",
    },
    entry: {
      title: "Beispiel: So werden Wörter ausgewählt",
      daily: "Heute lernen: Ziel 20 neue Karten, 5 davon erledigt",
      remaining: "Bleiben 15 Plätze für neue Wörter:",
      notebook: "neue Wörter aus deinen Notizen",
      fill: "Wörter aus der gewählten Vokabelliste",
      order: "Reihenfolge: fällige kurze Übungen, dann andere fällige Wiederholungen, dann neue Wörter.",
      book: "Neue Wörter aus einer Vokabelliste lernen",
      ten: "noch nicht gelernte Wörter oder so viele, wie übrig sind",
      extra:
        "Eine solche Runde geht auch, wenn der Tagesplan erledigt ist. Die kurzen Übungen ihrer Wörter laufen darin weiter.",
      shared: "Beides zählt zum heutigen Fortschritt.",
    },
    rating: {
      title: "Beispiel: eine Lernkarte",
      question: "Vor der Antwort",
      answer: "Nach der Antwort",
      prompt: "Was bedeutet das?",
      meaning: "verlassen, im Stich lassen; aufgeben",
      reveal: "Antwort zeigen",
      againTime: "1 Minute",
      goodTime: "10 Minuten",
      note: "Das ist nur ein Bild, bewerten kannst du hier nicht. Die Zeiten sind Beispiele; die echten Tasten zeigen den nächsten Abstand der jeweiligen Karte.",
    },
    day: {
      title: "Beispiel: Um 04:00 Uhr beginnt ein neuer Tag",
      subtitle:
        "Ein Lerntag beginnt um 04:00 Uhr in deiner Lernzeitzone. Hier eine kurze Übung, die darüber hinweggeht:",
      before: {
        time: "03:55",
        body: "Du bewertest eine Karte und bekommst eine Übung in 10 Minuten. Noch läuft der vorige Lerntag.",
      },
      boundary: { time: "04:00", body: "Der neue Lerntag beginnt, und die Übung ist sofort fällig." },
      after: {
        time: "04:05",
        body: "Erst jetzt wären die zehn Minuten um, aber du musst nicht darauf warten.",
      },
      result:
        "Bewertest du die Karte nach 04:00 Uhr, zählt sie zu den Wiederholungen des neuen Tages, nicht zu seinen neuen Karten.",
      long: "Für Tage gilt dasselbe: Eine Karte, die um 22:00 Uhr einen Abstand von einem Tag bekommt, ist um 04:00 Uhr des nächsten Lerntags fällig. Fällig heißt, dass sie bereitliegt, nicht, dass du dann da sein musst.",
    },
  },
};
