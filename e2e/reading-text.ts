/**
 * Builds one long Markdown string from short invented prose. The three paragraphs here are joined
 * with blank lines, so that each stays a paragraph of its own, and they go into the template four
 * times for length. Between them stand headings, nested lists, a table, a quote, a code block and
 * a rule. Spacing counts in the template: three spaces keep the inner list within item 1, and the
 * backticks are escaped because a bare one would end the string.
 */
const plain = [
  "The ferry is older than the bridge, and nobody on the island would say that it is slower. It leaves when the bus has come, and the bus comes when the baker has closed the door of the oven; so on most mornings the whole harbour can tell the time by the smell of bread.",
  "“Don’t run,” says the captain, who has said it every day for thirty-one years. “She won’t go without you.” She never has. Once, in the winter of 1987, she waited for two hours because a well-known singer had lost a shoe.",
  "Mr Harbour keeps the tickets in a tin that used to hold tea. A ticket costs two pounds; a sheep costs less, but it has to stand.",
].join("\n\n");

/** A text with every block that Markdown has, and long enough for several pages. */
export const everyBlock = `# Ferries, and how the oldest of them keeps its time

${plain}

## Before you go

1. Buy a ticket from the **tin**. If nobody is there, leave the money under the stone and take a ticket yourself.
   - one for you
   - one for the *bus*
2. Get on board.
3. Read the [timetable](https://example.com/times).

### What it costs

| Who | Age | Price |
| --- | --- | --- |
| Ann | 31 | two pounds, or a loaf of bread |
| A sheep | any | less |

> Nobody waits for a late sheep, but everybody has waited for a late shepherd.
>
> The sheep know it, too.

\`\`\`
if (late) {
  wait(2, "hours");
}
\`\`\`

Some words are \`code\`, and some lines end early,<br>like this one.

---

${plain}

${plain}

- bread
- tea
- rope
- a book
- a second book
- a coat
- the dog
- the dog's coat

${plain}

${["“Is she late?”", "“No.”", "“Is the sheep?”", "“It is always late.”", "“And you?”", "“I’m the captain.”"].join("\n\n").repeat(3)}
`;
