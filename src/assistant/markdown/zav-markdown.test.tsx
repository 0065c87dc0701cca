/*
 * Checks that quotations nested too deeply to be drawn end up on screen as their raw characters,
 * with nothing lost.
 */
import { render, screen } from "@testing-library/react-native";
import { ZavMarkdown } from "./zav-markdown";

test.each([200, 20_000])(
  "a quotation within %i others, which nobody can draw, shows as it was written",
  async (depth) => {
    jest.spyOn(console, "error").mockImplementation(() => {});
    const endless = `${">".repeat(depth)} deep`;
    render(<ZavMarkdown text={endless} />);
    await screen.findByText(endless);
  },
);
