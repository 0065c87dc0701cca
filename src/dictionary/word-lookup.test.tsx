/*
 * Renders the look-up layer around one memoized line and follows a tap through it. Pressing the
 * line calls the function from context, which sets the layer's selection and tells the screen that
 * it is open; closing goes through the ref. The card is replaced by a mock, so the selection is
 * read from the props that it last received.
 */
import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { createRef, memo, useState } from "react";
import { Pill } from "@/ui/pill";
import { Text } from "@/ui/text";
import { useLookUp } from "./use-look-up";
import { WordLookup, type WordLookupHandle } from "./word-lookup";

// What the card knows of its word is asked of the server; here it only has to be there.
const mockCard = jest.fn();
// The arrow function reads `mockCard` only when the card is rendered, since jest lifts this call
// above the imports.
jest.mock("./components/word-popover", () => ({ WordPopover: (props: object) => mockCard(props) ?? null }));
const shown = () => mockCard.mock.lastCall[0].selection;

const drawn = jest.fn();
const Line = memo(function Line({ text }: { text: string }) {
  const lookUp = useLookUp();
  drawn();
  const source = { episodeStartTime: 5 };
  return <Pill label={text} onPress={() => lookUp({ word: text, sentence: text, source })} />;
});

const handle = createRef<WordLookupHandle>();

function Screen() {
  const [open, setOpen] = useState(false);
  return (
    <WordLookup
      ref={handle}
      source={{ episodeId: "e" }}
      sourceLanguage="en"
      translationLanguage="zh-Hans"
      onOpenChange={setOpen}
    >
      <Text>{open ? "open" : "closed"}</Text>
      <Line text="ferry" />
    </WordLookup>
  );
}

test("a line opens the layer of its screen, and is not drawn anew when that opens or closes", () => {
  render(<Screen />);
  fireEvent.press(screen.getByText("ferry"));
  screen.getByText("open");
  expect(shown()).toMatchObject({ word: "ferry", source: { episodeId: "e", episodeStartTime: 5 } });
  // The handle sets state outside any fired event, so `act` has to flush the render before the
  // text is read.
  act(() => handle.current?.close());
  screen.getByText("closed");
  expect(shown()).toBeNull();
  // Opening and closing both render `Screen` again. The line stays at one draw because its `text`
  // is unchanged and the context value, `handle.open`, keeps its identity.
  expect(drawn).toHaveBeenCalledTimes(1);
});
