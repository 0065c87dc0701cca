/*
 * Walks one question after another through useConfirmation, changing focus and permission between
 * renders. It checks that leaving clears the question and that only the finish of the current one
 * closes the dialog.
 */
import { act, renderHook } from "@testing-library/react-native";
import { useConfirmation } from "./use-confirmation";

let mockFocused = true;
// The mock reads the variable at each call, so a change takes effect with the next render. Jest
// lets a mock factory refer to outer variables only if their names start with "mock".
jest.mock("expo-router", () => ({ useIsFocused: () => mockFocused }));

test("a question ends with its screen or its mode, and its action then finishes in silence", () => {
  const { result, rerender } = renderHook(
    ({ allowed }: { allowed: boolean }) => useConfirmation<string>(allowed),
    {
      initialProps: { allowed: true },
    },
  );
  const askAndBegin = (subject: string) => {
    act(() => result.current.ask(subject));
    return result.current.begin();
  };
  const left = askAndBegin("first");
  mockFocused = false;
  rerender({ allowed: true });
  expect(result.current.subject).toBeUndefined();

  mockFocused = true;
  rerender({ allowed: true });
  const done = askAndBegin("second");
  // The second of two quick presses.
  result.current.begin();
  // Leaving the screen and asking again have both moved the turn on since this action began, so it
  // must leave the second question open.
  act(() => expect(left()).toBe(false));
  expect(result.current.subject).toBe("second");
  act(() => expect(done()).toBe(true));
  expect(result.current.subject).toBeUndefined();

  act(() => result.current.ask("third"));
  rerender({ allowed: false });
  expect(result.current.subject).toBeUndefined();
});
