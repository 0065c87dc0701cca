/*
 * Passes one fixed text to the assistant's Markdown component. Nothing comes from the address or
 * from state, so the result depends on that component alone. The backticks inside the text carry
 * backslashes because it is a template literal, which a bare backtick would end.
 */
import { Page } from "@/ui/page";
import { ZavMarkdown } from "../../../src/assistant/markdown/zav-markdown";

/** A text from outside with all that Markdown has, and with what must not get in. */
const text = `# Ferries
## How *one* of them **keeps** time
### \`departAt\`

The ferry ~~waits~~ leaves at nine.<br>Its bell rings [here](/review), [there](https://example.com), [at the pier](/help) and [nowhere](javascript:alert(1)).

1. Buy a ticket
   - for one
   - for the bus
2. Get on board

> Nobody waits for
> a late sheep.

| Name | Age | Stop | Fare |
| --- | --- | --- | --- |
| Ann | 31 | Harbour | 12 |
| Bo | 7 | School | 4 |

\`\`\`
if (late) {
  run();
}
\`\`\`

---

![a picture](https://example.com/a.png)<script>alert(1)</script><iframe src="https://example.com"></iframe>
<form>a form <input value="x"></form>

The end.`;

export default function Markdown() {
  return (
    <Page>
      <ZavMarkdown text={text} />
    </Page>
  );
}
