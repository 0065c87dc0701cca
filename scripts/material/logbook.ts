import { logbookParts as parts } from "./texts/logbook";

const daysInMonth = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];

/** Walks through a list in steps that visit every entry before one comes back. */
function inTurn<Entry>(list: readonly Entry[], step: number, from: number) {
  let place = from;
  return () => {
    place = (place + step) % list.length;
    return list[place] as Entry;
  };
}

/** A year in the log of a lighthouse: a text as long as a short book, without a section to rest at. */
export function makeLogbook() {
  const weather = inTurn(parts.weather, 7, 3);
  const passing = inTurn(parts.passing, 11, 5);
  const chore = inTurn(parts.chores, 13, 0);
  const company = inTurn(parts.company, 7, 2);
  const thought = inTurn(parts.thoughts, 17, 8);
  const months = parts.months.map(({ name, opening }, month) => {
    const days = Array.from({ length: daysInMonth[month] ?? 30 }, (_, day) => {
      // A keeper writes more on some days than on others.
      const rest = (month * 31 + day) % 3 === 0 ? [company(), thought()] : [thought()];
      return `**${day + 1} ${name}.** ${[weather(), passing(), chore(), ...rest].join(" ")}`;
    });
    return [`## ${name}`, opening, ...days].join("\n\n");
  });
  return `${[parts.beginning, ...months, parts.end].join("\n\n")}\n`;
}
