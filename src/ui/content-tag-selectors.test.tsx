/*
 * Presses tags in both selectors and checks which lists reach onChange. The mock never changes the
 * value prop, so each press starts from the same tags.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { ContentInterestTagSelector, ContentTagSelector } from "./content-tag-selectors";

/**
 * Exactly the limit of an assignment, and out of the taxonomy's order, so the expected lists also
 * prove the sorting.
 */
const five = ["story", "ai", "travel", "news", "music"] as const;
const option = (name: string) => screen.getByRole("button", { name });

test("one item takes five tags; a filter takes any number", () => {
  const onChange = jest.fn();
  render(<ContentTagSelector value={five} onChange={onChange} />);
  fireEvent.press(option("Food"));
  expect(option("Food")).toBeDisabled();
  expect(onChange).not.toHaveBeenCalled();
  // A chosen tag can still be removed at the limit.
  fireEvent.press(option("Travel"));
  expect(onChange).toHaveBeenCalledWith(["ai", "music", "news", "story"]);

  screen.rerender(<ContentTagSelector mode="unrestricted" value={five} onChange={onChange} />);
  fireEvent.press(option("Food"));
  expect(onChange).toHaveBeenLastCalledWith(["travel", "ai", "food", "music", "news", "story"]);
  expect(screen.queryByText("Choose up to 5 tags")).toBeNull();
});

test("interests are counted and can be closed while they are saved", () => {
  const onChange = jest.fn();
  // The doubled "ai" counts once, hence 2 tags below.
  render(<ContentInterestTagSelector disabled value={["ai", "ai", "food"]} onChange={onChange} />);
  screen.getByText("2 tags selected · changes save automatically");
  fireEvent.press(option("Food"));
  expect(onChange).not.toHaveBeenCalled();
});
