/*
 * Draws small pieces of HTML through HtmlView and compares the text that comes out, line by line,
 * with a table of expected lines. The helper reads the rendered tree, so the order and grouping of
 * the text count as well as its words. A last case presses a link and checks what the callback
 * receives.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { HtmlView } from "./html-view";

const follow = jest.fn();
const draw = (html: string) =>
  render(
    <HtmlView
      html={html}
      dropped={new Set(["script", "form"])}
      textStyle={{}}
      tagStyles={{}}
      onLinkPress={follow}
    />,
  );

/** The lines of text as they are drawn. */
function lines() {
  const textOf = (node: unknown): string => {
    if (typeof node === "string") return node;
    return (node as { children?: unknown[] }).children?.map(textOf).join("") ?? "";
  };
  const found: string[] = [];
  // The walk stops at the outermost Text and textOf joins what is nested in it, so a bold word
  // does not become a line of its own.
  const collect = (node: unknown) => {
    const { type, children } = (node ?? {}) as { type?: string; children?: unknown[] };
    if (type === "Text") found.push(textOf(node));
    else children?.forEach(collect);
  };
  collect(screen.toJSON());
  return found;
}

test.each([
  ["words beside a break", "<p>one<br/>two <b>three</b>\n four</p>", ["one\ntwo three four"]],
  ["cells of a table", "<table><tr><td>a</td><td>b</td></tr></table>", ["a", "b"]],
  [
    "numbers of a list that goes on",
    '<ol start="3"><li>a<ul><li>b</li></ul></li><li>c</li></ol>',
    ["3.", "a", "•", "b", "4.", "c"],
  ],
  ["a list without items", "<ol>a<ul><p>b</p></ul></ol>", ["a", "b"]],
  ["spaces of program text", "<pre>if {\n  a &lt; b\n}</pre>", ["if {\n  a < b\n}"]],
  ["text between blocks", "a<div>b<p>c</p></div>d", ["a", "b", "c", "d"]],
  ["nothing that acts", "<script>a</script><form>b</form><p>c<script>d</script></p>", ["c"]],
])("draws %s", (_, html, expected) => {
  draw(html);
  expect(lines()).toEqual(expected);
});

test("a link tells where it leads, where it was pressed, and which of the links it is", () => {
  draw('<p><a name="top"></a><a href="x">on</a> and <a href="x">on</a></p>');
  const [, second] = screen.getAllByRole("link", { name: "on" });
  if (second) fireEvent.press(second, { nativeEvent: { pageX: 5, pageY: 7 } });
  // Both links share their name and href, so only the index tells the owner which one was pressed.
  expect(follow.mock.calls).toEqual([[{ href: "x", x: 5, y: 7, index: 2 }]]);
});
