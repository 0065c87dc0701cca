/*
 * Checks that the boundary shows a retry view for a child that throws, and renders the child again
 * after a press.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { ScreenBoundary } from "./screen-boundary";

/**
 * An object, so that the test can mend the screen between two renders.
 */
const reply = { broken: true };

function FragileScreen() {
  if (reply.broken) throw new Error("a reply without its list");
  return null;
}

test("a screen that throws can be tried again", () => {
  // React logs errors that a boundary catches, which would clutter the output.
  jest.spyOn(console, "error").mockImplementation(() => {});
  render(
    <ScreenBoundary>
      <FragileScreen />
    </ScreenBoundary>,
  );
  expect(screen.getByText(/Something went wrong here|页面出现问题/)).toBeTruthy();
  reply.broken = false;
  fireEvent.press(screen.getByRole("button", { name: /Retry|重试/ }));
  // The mended screen renders nothing, so null means that the error view has gone.
  expect(screen.toJSON()).toBeNull();
});
